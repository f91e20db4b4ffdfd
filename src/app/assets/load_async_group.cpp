#include "app/assets/load_async_group.h"

#include "foundation/core/errors.h"

namespace grindle {

void LoadAsyncGroup::Add(const ScenoAsset* asset, Callback callback) {
    if (!callback) throw Error("No callback");
    if (Started()) throw Error("Already started / ended");
    queue_.push_back({asset, std::move(callback)});
}

void LoadAsyncGroup::StartLoad(std::function<void()> callback) {
    if (Started()) throw Error("Already started");
    state_ = std::make_shared<State>(State{queue_.size(), std::move(callback)});
    if (queue_.empty() && state_->callback) state_->callback();
    for (LoadTask& task : std::exchange(queue_, {})) Start(std::move(task));
}

void LoadAsyncGroup::Start(LoadTask task) {
    const ScenoAsset* asset = task.asset;
    Callback onLoaded = [state = state_, wanted = std::move(task.callback)](const auto& made) {
        --state->remaining;
        wanted(made);
        if (state->remaining == 0 && state->callback) state->callback();
    };
    if (LoadImmediately) {
        onLoaded(loader_.Load(asset));
    } else if (UseCaching) {
        loader_.LoadAsyncWithCaching(asset, std::move(onLoaded));
    } else {
        loader_.LoadAsync(asset, std::move(onLoaded));
    }
}

void LoadAsyncGroup::Reset() {
    if (Started() && !Ended()) throw Error("Already in progress");
    state_ = nullptr;
    queue_.clear();
}

}  // namespace grindle
