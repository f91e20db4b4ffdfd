#include "gameui/root/ui_common.h"
#include "tour/tour.h"

namespace grindle {
namespace {

// Held until the next one.
QZUITransitionLockPtr held;

void Fill(TourStage& stage, TourData data) {
    GameUiTransitions& covers = stage.Ui().Transitions();
    if (data == TourData::None) return;
    covers.SetProgress(0.6f);
    covers.SetText(data == TourData::Ordinary
                       ? "Getting the arena ready"
                       : "Getting the arena ready. This takes longer than usual, because so many "
                         "players have come today.");
}

void ShowLoading(TourStage& stage, TourData data) {
    held = stage.Ui().Transitions().Show();
    Fill(stage, data);
}

void ShowQuick(TourStage& stage, TourData data) {
    held = stage.Ui().Transitions().Show(RootUI::TRANSITION_QUICK);
    Fill(stage, data);
}

void ShowSearching(TourStage& stage, TourData data) {
    GameConfigHandle& config = stage.Session().Get<GameConfigHandle>();
    held =
        stage.Ui().Transitions().ShowTransitionable(UiCommonOf(config).transitionSearchingMatch());
    Fill(stage, data);
}

const TourArea kArea("covers", {{"loading", ShowLoading},
                                {"quick", ShowQuick},
                                {"searching", ShowSearching}});

}  // namespace
}  // namespace grindle
