/*
 * Keeps the callbacks of a signal in lists that are not changed once stored. A change copies the
 * list, alters the copy and swaps it in. Readers hold the list they loaded, so they need no lock
 * while they go through it.
 */
#include "foundation/signals/signal.h"

#include <algorithm>

#include "foundation/logging/logger.h"
#include "foundation/signals/fast_signal.h"
#include "foundation/utils/lists.h"

namespace grindle {
namespace {

void NeverUsed() {}
void Cleared() {}

// One list per function, made at first use and shared by the signals that start with it or are
// cleared to it.
template <auto Function>
auto ListOf() {
    static const auto list =
        std::make_shared<const std::vector<AnyCallback>>(1, Callback<>(Bind<Function>()));
    return list;
}

}  // namespace

bool BaseSignal::Contains(const AnyCallback& callback) const {
    return grindle::Contains(GetInvocationList(), callback);
}

void BaseSignal::Validate(const std::function<void(const AnyCallback&)>& failed) const {
    for (const AnyCallback& callback : GetInvocationList()) {
        if (!callback.Alive()) failed(callback);
    }
}

BaseListSignal::BaseListSignal() : callbacks_(ListOf<&NeverUsed>()) {}

void BaseListSignal::RemoveAll() {
    callbacks_.Store(ListOf<&Cleared>());
}

std::vector<AnyCallback> BaseListSignal::GetInvocationList() const {
    return *LoadList();
}

void BaseListSignal::AddAny(const AnyCallback& callback) {
    OnPreAdd(callback);
    Replace([&](List& list) { list.push_back(callback); });
}

bool BaseListSignal::RemoveAny(const AnyCallback& callback) {
    bool removed = false;
    Replace([&](List& list) {
        // The search runs from the back and leaves out the front entry, which is no listener. With
        // {front, A, B, A}, removing A erases index 3.
        const auto found = std::find(list.rbegin(), list.rend() - 1, callback);
        removed = found != list.rend() - 1;
        if (removed) list.erase(std::next(found).base());
    });
    return removed;
}

template <class Change>
void BaseListSignal::Replace(const Change& change) {
    while (true) {
        const std::shared_ptr<const List> seen = LoadList();
        const auto made = std::make_shared<List>(*seen);
        change(*made);
        // When another thread has swapped the list since, the change runs again on a copy of the
        // newer one, so neither is lost.
        if (callbacks_.Replace(seen, made)) return;
    }
}

void BaseFastSignal::ReportSkippedDispatch() const {
    Logger::WarnCh("world", "Skipped a signal that was already dispatching.");
}

}  // namespace grindle
