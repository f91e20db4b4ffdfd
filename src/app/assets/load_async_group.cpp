/*
 * Queues loads, starts them together and counts them down in a shared State. One round is Add,
 * StartLoad and, once it has ended, Reset.
 */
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
    // The group may be filled again from the first callback on, so the state is no part of it.
    const auto state = std::make_shared<State>(State{queue_.size(), std::move(callback)});
    state_ = state;
    // Taken out of the group first, because the last asset's callback may already reset and refill
    // the queue.
    std::vector<LoadTask> tasks = std::exchange(queue_, {});
    for (LoadTask& task : tasks) Start(std::move(task), state);
    // With no tasks nothing counts down, so the end is reported here.
    if (tasks.empty() && state->callback) state->callback();
}

void LoadAsyncGroup::Start(LoadTask task, const std::shared_ptr<State>& state) {
    const ScenoAsset* asset = task.asset;
    Callback onLoaded = [state, wanted = std::move(task.callback)](const auto& made) {
        // Counted before the callback, so that Ended() is already true in the last one and Reset
        // is allowed there. Two assets go 2, 1, 0.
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
