#pragma once

#include <exception>
#include <functional>
#include <stop_token>
#include <thread>

namespace grindle {

// The one way to start a thread. Its destructor asks the body to stop and waits until it has ended,
// so what the body uses must outlive the Thread: make it the last member of its owner.
//
// The body watches its stop token; std::condition_variable_any can wait with one. An exception that
// it lets out is kept for the main thread.
class Thread {
  public:
    using Body = std::function<void(std::stop_token)>;

    Thread() = default;
    explicit Thread(Body body);

    void RequestStop() { thread_.request_stop(); }
    // Waits for the thread's end, without asking for it. Not to be called by the thread itself.
    void Join();
    // Lets a body that nothing can interrupt go on alone. It must own all that it uses.
    void Detach() { thread_.detach(); }

  private:
    std::jthread thread_;
};

// The first exception that a thread let out since the last call, or null. The main thread asks once
// a frame; those that came meanwhile are in the log alone.
std::exception_ptr TakeThreadException();

}  // namespace grindle
