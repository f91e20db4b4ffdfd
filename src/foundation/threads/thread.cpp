#include "foundation/threads/thread.h"

#include <mutex>
#include <utility>

#include "foundation/logging/logger.h"

namespace grindle {
namespace {

struct Pending {
    std::mutex mutex;
    std::exception_ptr first;
};
Pending& ThePending() {
    static Pending pending;
    return pending;
}

void Keep(std::exception_ptr exception) {
    Pending& pending = ThePending();
    const std::lock_guard lock(pending.mutex);
    if (!pending.first) pending.first = std::move(exception);
}

void Report(const std::exception_ptr& exception) {
    try {
        std::rethrow_exception(exception);
    } catch (const std::exception& error) {
        Logger::Warn("ThreadUnhandledExceptionHandler", error);
    } catch (...) {
        Logger::Warn("ThreadUnhandledExceptionHandler");
    }
}

void RunGuarded(const Thread::Body& body, const std::stop_token& stop) {
    try {
        body(stop);
    } catch (...) {
        const std::exception_ptr exception = std::current_exception();
        Keep(exception);
        try {
            Report(exception);
        } catch (...) {  // a sink that fails must not end the process
        }
    }
}

}  // namespace

Thread::Thread(Body body)
    : thread_([body = std::move(body)](const std::stop_token& stop) { RunGuarded(body, stop); }) {}

void Thread::Join() {
    if (thread_.joinable()) thread_.join();
}

std::exception_ptr TakeThreadException() {
    Pending& pending = ThePending();
    const std::lock_guard lock(pending.mutex);
    return std::exchange(pending.first, nullptr);
}

}  // namespace grindle
