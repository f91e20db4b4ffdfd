/*
 * Opens a screen, ends it in one of three ways and looks for what stays behind.
 * FindFaultsOfEndings goes through the endings twice, first with the screen standing for 1.5
 * seconds and then cut short after 0.1. After each one WhatIsLeft checks the UI, the clock and the
 * sounds, and then the stage is cleared and its objects are counted. The rounds share one stage,
 * so what one of them leaves is carried into the next.
 */
#include "tour/tour_endings.h"

#include <map>
#include <set>

#include "app/sound/game_sounds.h"
#include "gameui/dialogs/error_dialog.h"
#include "gameui/guidance/lightbox_tutorial_overlay.h"
#include "main/flow/scene_names.h"
#include "uikit/light_rooms/rendering_light_room.h"

namespace grindle {
namespace {

struct Ending {
    const char* name;
    void (*end)(TourStage& stage);
};

// Error dialogs only go by their buttons, whatever happens below them.
void EndErrorDialogs(const TourStage& stage) {
    // Looks only at the top objects of the lasting scene, not at their children.
    for (const SceneObject* object : stage.engine.scenes.Lasting().Objects()) {
        if (const auto* dialog = object->Get<ErrorDialog>()) dialog->closeBtn->OnClick({});
    }
}

void Close(TourStage& stage) {
    stage.held.clear();
    stage.Ui().Dialogs().CloseAllDialogs();
    auto* lightbox = stage.Ui().GameUi().Object().FindFirst<LightboxTutorialOverlay>();
    if (lightbox) lightbox->Object().Destroy();
}
void ChangeScene(TourStage& stage) {
    stage.engine.scenes.Load(kBlankScene);
    // The load gets a moment to take effect before what the stage holds is let go.
    stage.Run(0.1);
    stage.held.clear();
}
void Restart(TourStage& stage) {
    stage.program.scopes.StopSession();
    ChangeScene(stage);
}

// Counts objects, but for those that sleep in a pool, and for the studio for pictures of weapons:
// they wait for their next use.
size_t Count(std::span<SceneObject* const> objects) {
    // An object named "slept" counts as one without its children: a parent with such a child that
    // holds five objects counts 2. An inactive studio is left out with all below it.
    size_t count = 0;
    for (const SceneObject* object : objects) {
        if (object->Get<RenderingLightRoom>() && !object->Active()) continue;
        count += 1 + (object->name == "slept" ? 0 : Count(object->Children()));
    }
    return count;
}

// Names the first thing that is left, or returns an empty string if there is none. The music is
// the one sound that has to go on.
std::string WhatIsLeft(TourStage& stage, const std::set<std::string>& sounds) {
    const GameRootUI& root = stage.Ui().GameUi();
    if (root.InteractionLocked()) return "input is locked";
    if (!root.TransitionLayer().Children().empty()) return "a cover is left";
    if (!root.DialogLayer().Children().empty()) return "a dialog is left";
    if (stage.engine.time.Scale() != 1) return "the clock of the game runs at another pace";
    if (!stage.engine.audio.IsActive("Music")) return "the music is off";
    for (const std::string& sound : sounds) {
        if (sound != "Music" && stage.engine.audio.IsActive(sound)) return sound + " still sounds";
    }
    return {};
}

}  // namespace

std::vector<std::string> FindFaultsOfEndings(const TourRow& row, TourStage& stage) {
    std::vector<std::string> faults;
    std::set<std::string> sounds;
    std::map<std::string, size_t> objects;  // that stay for good, such as the root of the UI
    // Writes into a local set, so the observer must be taken off before this function returns. The
    // set is not emptied between rounds: a sound from an earlier one must be silent later, too.
    stage.engine.audio.observer = [&](const AudioPost& post) { sounds.emplace(post.event); };
    for (const double seconds : {1.5, 0.1}) {
        for (const auto& [name, end] : {Ending{"closed", Close}, Ending{"changed", ChangeScene},
                                        Ending{"restarted", Restart}}) {
            stage.Session().Get<GameSounds>().SwitchMusic("match");
            row.open(stage, TourData::Ordinary);
            stage.Run(seconds);
            end(stage);
            EndErrorDialogs(stage);
            stage.Run(3);
            // A film that covers the screen is seen to its end.
            for (int more = 0; more < 6 && !WhatIsLeft(stage, sounds).empty(); ++more) stage.Run(1);
            // By now the screen has had 3 seconds to go, and up to 6 more if something was still
            // there.
            const std::string left = WhatIsLeft(stage, sounds);
            if (!left.empty()) {
                faults.push_back(std::string(name) + (seconds < 1 ? " as it came: " : ": ") + left);
            }
            stage.Clear();
            const size_t now = Count(stage.engine.scenes.Lasting().Objects()) +
                               Count(stage.engine.scenes.Current().Objects());
            // emplace keeps the first count, so the round of 1.5 seconds sets the measure for the
            // one of 0.1 with the same ending. If 40 objects stayed then and 43 now, 3 are
            // reported; fewer are no fault.
            const auto [before, isFirst] = objects.emplace(name, now);
            if (!isFirst && now > before->second) {
                faults.push_back(std::string(name) + ": it leaves " +
                                 std::to_string(now - before->second) + " objects");
            }
        }
    }
    stage.engine.audio.observer = nullptr;
    return faults;
}

}  // namespace grindle
