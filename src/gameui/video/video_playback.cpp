/*
 * A command puts a screen on the HUD, which plays the clip and checks in each update whether it
 * has ended or was tapped away. Failing to start, ending and skipping meet in EndedOrSkipped, so
 * the callback runs in these cases alike.
 */
#include "gameui/video/video_playback.h"

#include <algorithm>

#include "app/config/game_config_handle.h"
#include "config/rules/ui_measures.h"
#include "engine/frame/engine.h"
#include "foundation/logging/logger.h"

namespace grindle {

void VideoPlaybackScreen::Play(const VideoPlaybackRequest& request) {
    currentRequest_ = request;
    const auto clip = assets_->Load<VideoClip>(request.ClipAsset);
    if (player && clip && player->Play(clip)) return;
    Logger::Warn("Video clip not found", request.ClipAsset ? request.ClipAsset->id : "");
    EndedOrSkipped();
}

void VideoPlaybackScreen::OnUpdate() {
    if (!currentRequest_) return;
    const auto events = GetEngine().input.Events();
    const bool tapped = std::any_of(events.begin(), events.end(), [](const WindowEvent& event) {
        return event.kind == WindowEvent::Kind::PointerDown;
    });
    // Stopping is enough: the next line sees that the player is idle.
    if (tapped && currentRequest_->TapToSkip) player->Stop();
    if (!player->IsPlaying()) EndedOrSkipped();
}

void VideoPlaybackScreen::EndedOrSkipped() {
    // Emptied before the callback runs, as that may call Play and set the next request, which must
    // not be lost.
    const VideoPlaybackRequest ended = *std::exchange(currentRequest_, std::nullopt);
    if (ended.Callback) ended.Callback();
    if (currentRequest_) return;  // the next one plays already
    if (ended.DestroyAtEnd || ended.Callback) Object().Destroy();
}

void VideoPlaybackCommand::Execute(const VideoPlaybackRequest& request) {
    auto* screen = ui_->AddPrototypeToHudFromAsset<VideoPlaybackScreen>(
        UiCommonOf(gameConfig_->Data()).videoPlaybackScreen());
    if (screen) {
        screen->Play(request);
    } else if (request.Callback) {
        // Without a screen the caller still goes on.
        request.Callback();
    }
}

}  // namespace grindle
