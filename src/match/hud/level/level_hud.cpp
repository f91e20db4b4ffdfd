/*
 * Wires the buttons of the match panel, keeps its notices up to date and announces overtime once.
 * What is fixed for the match is settled in OnStart; the bot notice and the class button are
 * looked at every frame. The clicks mostly pass a request on: exit sends a signal, the cheat goes
 * to the world's IO, and the class button sets a flag on the players. TimerHud writes the clock.
 */
#include "match/hud/level/level_hud.h"

#include "config/gameplay/controls.h"
#include "config/gameplay/gameplay_settings.h"
#include "engine/container/container.h"
#include "engine/frame/engine.h"
#include "engine/render/stage/camera.h"
#include "match/runtime/match_signals.h"
#include "net/match/contract/multiplayer_matchmaking.h"
#include "scenekit/objects/sceno_object_utils.h"
#include "simulation/core/world.h"
#include "simulation/core/world_setup.h"
#include "simulation/io/world_cheats.h"
#include "simulation/io/world_io.h"
#include "simulation/level/level_payload_manager.h"
#include "simulation/level/level_rules.h"
#include "simulation/players/world_player.h"
#include "simulation/players/world_players.h"
#include "worldview/camera/follow_cam.h"

namespace grindle {

void LevelHud::Inject(Container& scope) {
    MatchPanel::Inject(scope);
    // Kept because OnStart and ExitClicked fetch from it later, so the container has to outlive
    // this panel.
    scope_ = &scope;
}

void LevelHud::OnStart() {
    const auto wire = [](ButtonSymbol* button, bool usable, const Callback<ButtonSymbol&>& action) {
        if (!button) return;
        button->Object().SetActive(usable);
        // A button that is not usable is hidden and gets no listener either.
        if (usable) button->Clicked.Add(action);
    };
    const IInputSyncWriter* writer = scope_->Get<IMultiplayerMatchmaking>().FrameSync();
    // All three are needed: developer mode, a writer, and that writer being offline. The null test
    // must come before OfflineMode.
    const bool mayCheat = world_->Setup.DevMode() && writer && writer->OfflineMode();
    wire(exitButton, world_->Setup.CanExitMatch(), Bind<&LevelHud::ExitClicked>(this));
    wire(ultimateButton, mayCheat, Bind<&LevelHud::UltimateCheatClicked>(this));
    wire(cameraPresetButton, true, Bind<&LevelHud::CameraPresetClicked>(this));
    wire(changeClassButton, true, Bind<&LevelHud::ChangeClassButtonClicked>(this));
    SetActiveIfExists(aiTakenOverHolder, false);
    SetActiveIfExists(overtimeDisplay, false);
}

void LevelHud::OnUpdate() {
    const WorldPlayers& players = *world_->Players;
    // Or he only watches himself, or waits for a place, where nothing that he does is heard.
    const bool plays = players.IsUserIn() && !world_->Setup.HasRecording();
    // plays is tested first, so User() is only followed when the user is in the match.
    SetActiveIfExists(aiTakenOverHolder, plays && players.User()->HasActiveAi());
    // After a click the button stays hidden for as long as the wish is set.
    SetActiveIfExists(changeClassButton,
                      plays && !players.UserWantsToChangeClass && players.UserCanChangeClassNow());
    // The flag makes the rest run once, so the music switch is not posted again every frame.
    if (isInOvertime_ || !world_->Rules->IsInOvertime()) return;
    isInOvertime_ = true;  // it lasts until the end of the match
    // Overtime is shown by the bar of the cart, where there is one.
    SetActiveIfExists(overtimeDisplay, !world_->FindComponent<LevelPayloadManager>());
    GetEngine().audio.Post(
        {.event = "Music", .action = AudioAction::SetSwitch, .item = "overtime"});
}

void LevelHud::ExitClicked(ButtonSymbol&) {
    scope_->Get<ExitLevelConfirmationSignal>().Dispatch();
}

void LevelHud::UltimateCheatClicked(ButtonSymbol&) {
    world_->IO->UserUseCheat(WorldCheats::CMD_PlayerUltimate);
}

void LevelHud::CameraPresetClicked(ButtonSymbol&) {
    const Camera* camera = GetEngine().stage.MainCamera();
    auto* follow = camera ? camera->Object().Get<FollowCam>() : nullptr;
    const auto& presets = world_->Setup.Gameplay.cameraPresets;
    if (!follow || presets.empty()) return;
    // Steps before it chooses: with 3 presets the clicks give 1, 2, 0, 1. The test for an empty
    // list above keeps the modulo valid.
    camPreset_ = (camPreset_ + 1) % presets.size();
    follow->SetCameraPreset(*presets[camPreset_]);
}

void LevelHud::ChangeClassButtonClicked(ButtonSymbol&) {
    WorldPlayers& players = *world_->Players;
    // Asked again because the button shows the state of the last update, and the chance may have
    // passed since.
    if (players.UserCanChangeClassNow()) players.UserWantsToChangeClass = true;
}

void TimerHud::OnLateUpdate() {
    // The rules supply the finished text; nothing is counted here.
    if (timeLeftTxt) timeLeftTxt->SetText(world_->Rules->GetTimeForDisplay());
}

}  // namespace grindle
