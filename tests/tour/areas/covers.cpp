/*
 * Shows the covers that hide the stage while something loads. Each scene asks the transitions for
 * a cover and gets a lock, which Hold gives to the stage so that the cover outlasts the scene's
 * function. Hold also sets the progress and the text, which belong to the transitions and not to a
 * single lock.
 */
#include "app/config/game_config_handle.h"
#include "config/gameplay/levels.h"
#include "config/rules/ui_measures.h"
#include "tour/tour.h"

namespace grindle {
namespace {

// Takes over the lock. Without data it leaves before the progress and the text are set, so the
// cover is seen bare.
void Hold(TourStage& stage, TourData data, QZUITransitionLockPtr lock) {
    lock->mayBeGivenUp = true;  // as while the relay is waited for
    stage.held.push_back(std::move(lock));
    if (data == TourData::None) return;
    GameUiTransitions& covers = stage.Ui().Transitions();
    covers.SetProgress(0.6f);
    covers.SetText(data == TourData::Ordinary
                       ? "Getting the arena ready"
                       : "Getting the arena ready. This takes longer than usual, because so many "
                         "players have come today.");
}

void ShowLoading(TourStage& stage, TourData data) {
    Hold(stage, data, stage.Ui().Transitions().Show());
}

void ShowQuick(TourStage& stage, TourData data) {
    Hold(stage, data, stage.Ui().Transitions().Show(RootUI::TRANSITION_QUICK));
}

void ShowSearching(TourStage& stage, TourData data) {
    const auto& common = UiCommonOf(stage.Session().Get<GameConfigHandle>().Data());
    Hold(stage, data,
         stage.Ui().Transitions().ShowTransitionable(common.transitionSearchingMatch()));
}

// The cover of a search, which finds players, and then the level's own.
void ShowLevel(TourStage& stage, TourData data) {
    const char* const kLevels[] = {"clockworks", "scrapyard", "ring"};
    ShowSearching(stage, data);
    stage.Run(0.7);
    const LevelTemplate& level =
        *stage.program.config.Game.Data().GetLevelById(kLevels[static_cast<size_t>(data)]);
    Hold(stage, data, stage.Ui().Transitions().ShowTransitionable(level.loadingScreen()));
}

void ShowFilm(TourStage& stage, TourData data) {
    // Static because the transitions get its address, and the cover is still held after this
    // function has returned.
    static ScenoAsset cover;
    cover.id = "ui/film_cover";
    Hold(stage, data, stage.Ui().Transitions().ShowTransitionable(&cover));
}

const TourArea kArea("covers", {{"loading", ShowLoading, 1.5},
                                {"quick", ShowQuick},
                                {"searching", ShowSearching, 1.5},
                                {"film", ShowFilm},
                                {"level", ShowLevel, 1.5, 1.5}});

}  // namespace
}  // namespace grindle
