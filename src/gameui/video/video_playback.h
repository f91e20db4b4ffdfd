#pragma once

#include <functional>
#include <optional>

#include "app/config/game_config_handle.h"
#include "engine/video/video_player.h"
#include "gameui/root/root_ui.h"
#include "scenekit/commands/signal_command.h"

namespace grindle {

// A film that somebody wants to be seen.
struct VideoPlaybackRequest {
    const ScenoAsset* ClipAsset = nullptr;
    std::function<void()> Callback;  // when it has ended, was skipped or cannot be shown
    bool DestroyAtEnd = true;        // otherwise the screen waits for another request
    bool TapToSkip = true;
};

class VideoPlaybackSignal : public Signal<const VideoPlaybackRequest&> {};

// Shows films, over everything but dialogs. A callback may play the next one on the same screen,
// which stays until the last has ended.
class VideoPlaybackScreen : public Component {
  public:
    VideoPlayer* player = nullptr;

    void Play(const VideoPlaybackRequest& request);

    void Inject(Container& scope) override { scope.Get(assets_); }
    void OnUpdate() override;

    static constexpr auto Fields() { return FieldsOf<&VideoPlaybackScreen::player>(); }

  private:
    void EndedOrSkipped();

    GameAssetLoader* assets_ = nullptr;
    std::optional<VideoPlaybackRequest> currentRequest_;
};

class VideoPlaybackCommand : public SignalCommand<const VideoPlaybackRequest&> {
  public:
    void Inject(Container& scope) { scope.Get(ui_, gameConfig_); }
    void Execute(const VideoPlaybackRequest& request) override;

  private:
    RootUI* ui_ = nullptr;
    GameConfigHandle* gameConfig_ = nullptr;
};

}  // namespace grindle
