#pragma once

#include "app/assets/game_asset_loader.h"

namespace grindle {

// Loads several assets and says when the last of them is there. One that is missing counts, too.
// With LoadImmediately, or when everything is cached, all of that happens inside of StartLoad.
class LoadAsyncGroup {
  public:
    using Callback = GameAssetLoader::Callback;

    bool UseCaching = false;
    bool LoadImmediately = false;

    explicit LoadAsyncGroup(GameAssetLoader& loader) : loader_(loader) {}

    void Add(const ScenoAsset* asset, Callback callback);
    void StartLoad(std::function<void()> callback);
    // Empties the group to be filled again; not while it loads.
    void Reset();

    bool Started() const { return state_ != nullptr; }
    bool Ended() const { return state_ && state_->remaining == 0; }

  private:
    struct LoadTask {
        const ScenoAsset* asset;
        Callback callback;
    };
    // The state of a load, which outlives the group while assets are on their way.
    struct State {
        size_t remaining;
        std::function<void()> callback;
    };
    void Start(LoadTask task, const std::shared_ptr<State>& state);

    GameAssetLoader& loader_;
    std::vector<LoadTask> queue_;
    std::shared_ptr<State> state_;
};

}  // namespace grindle
