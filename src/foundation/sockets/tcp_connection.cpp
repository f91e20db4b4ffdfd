/*
 * Runs a connection on its own thread: connect, secure if asked, then rounds of waiting and
 * reading until the state is Closed or a stop comes. Send writes on the caller's thread and leaves
 * the rest in outgoing_, which the rounds carry on with. The state moves only forward, and whoever
 * first sets it to Closed decides whether OnLost is called: Close keeps silent, Lose reports.
 */
#include "foundation/sockets/tcp_connection.h"

#include <array>

#include "foundation/sockets/socket_error.h"
#include "foundation/sockets/socket_waiter.h"

namespace grindle {
namespace {

constexpr size_t kReadSize = 10'240;
// How often the thread wakes although no byte has come, to send what waits and look for time-outs.
constexpr std::chrono::milliseconds kRound{50};

SteadyTime Now() {
    return SystemClock().SteadyNow();
}

}  // namespace

// thread_ is the last member, so all that Run uses exists before it starts.
TcpConnection::TcpConnection(Settings settings, Listener& listener)
    : settings_(std::move(settings)),
      listener_(listener),
      thread_([this](const std::stop_token& stop) { Run(stop); }) {}

TcpConnection::State TcpConnection::GetState() const {
    const std::lock_guard lock(mutex_);
    return state_;
}

TcpConnection::Traffic TcpConnection::GetTraffic() const {
    const std::lock_guard lock(mutex_);
    return traffic_;
}

void TcpConnection::Close() {
    {
        const std::lock_guard lock(mutex_);
        // Closed comes before the stop: a stop while connecting ends in a time-out error, and Lose
        // must then find the state Closed to stay silent.
        state_ = State::Closed;
    }
    thread_.RequestStop();
}

void TcpConnection::Lose(Failure failure, const std::string& reason) {
    {
        const std::lock_guard lock(mutex_);
        if (state_ == State::Closed) return;
        state_ = State::Closed;
    }
    // Outside the lock, so that the listener may call GetState or Send without a deadlock.
    listener_.OnLost(failure, reason);
}

void TcpConnection::Run(const std::stop_token& stop) {
    Failure stage = Failure::Connecting;
    try {
        const SocketWaiter waiter(stop);
        TcpStream stream = Open(waiter, stage);
        {
            const std::lock_guard lock(mutex_);
            // Close may have come while connecting; setting Connected now would undo it.
            if (state_ != State::Connecting) return;
            stream_ = std::move(stream);
            state_ = State::Connected;
        }
        lastReceived_ = Now();
        moreMustFollow_ = listener_.OnBytes({});
        const FileDescriptor none;
        while (!stop.stop_requested() && GetState() == State::Connected) {
            // A socket whose peer hung up is readable all the time, so waiting for it would make
            // this loop spin.
            waiter.Wait(stream_.Ended() ? none : stream_.Socket(), SocketWaiter::CanRead,
                        Now() + kRound);
            // Read until nothing is left: a TLS record may carry 16,384 bytes, and what exceeds
            // the buffer waits inside the library, where poll does not see it.
            while (Receive()) {
            }
        }
    } catch (const SocketTimeOut& error) {
        Lose(Failure::TimedOut, error.what());
    } catch (const std::exception& error) {
        Lose(stage, error.what());
    }
    const std::lock_guard lock(mutex_);
    stream_ = {};
}

TcpStream TcpConnection::Open(const SocketWaiter& waiter, Failure& stage) {
    TcpStream stream = Connect(waiter);
    listener_.OnAnswered();
    if (settings_.useTls) {
        stage = Failure::Securing;
        stream.StartTls(settings_.host, waiter, Now() + settings_.connectTimeOut);
    }
    stage = Failure::Reading;
    return stream;
}

TcpStream TcpConnection::Connect(const SocketWaiter& waiter) const {
    const SteadyTime end = Now() + settings_.connectTimeOut;
    while (true) {
        // With 10 seconds in all and a retry of 1, refusals at once lead to attempts at 0, 1 and
        // so on to 9 seconds; the next would not start before the end, so the error goes out.
        const SteadyTime next = Now() + settings_.connectRetry;
        try {
            return TcpStream::Connect(settings_.host, settings_.port, waiter, end);
        } catch (const SocketTimeOut&) {
            throw;
        } catch (const SocketError&) {
            const bool mayTryAgain = settings_.connectRetry.count() > 0 && next < end;
            if (!mayTryAgain || waiter.Stop().stop_requested()) throw;
        }
        waiter.Wait(FileDescriptor(), SocketWaiter::CanRead, next);
    }
}

bool TcpConnection::Receive() {
    std::array<uint8_t, kReadSize> buffer;
    std::span<const uint8_t> bytes;
    bool peerLeft = false;
    {
        const std::lock_guard lock(mutex_);
        if (state_ != State::Connected) return false;
        bytes = std::span(buffer).first(stream_.Read(buffer));
        traffic_.received += static_cast<int>(bytes.size());
        peerLeft = bytes.empty() && stream_.Ended() && settings_.endsWithPeer;
        if (bytes.empty() && !peerLeft) {
            WriteOutgoing();
            CheckTimeOut();
        }
    }
    if (peerLeft) Lose(Failure::PeerLeft, "The other side has hung up.");
    if (bytes.empty()) return false;
    lastReceived_ = Now();
    moreMustFollow_ = listener_.OnBytes(bytes);
    return true;
}

void TcpConnection::CheckTimeOut() const {
    if (moreMustFollow_ && lastReceived_ < Now() - settings_.readTimeOut) {
        throw SocketTimeOut("nothing received");
    }
    if (!outgoing_.empty() && lastWritten_ < Now() - settings_.writeTimeOut) {
        throw SocketTimeOut("nothing taken");
    }
}

void TcpConnection::WriteOutgoing() {
    std::span<const uint8_t> rest = outgoing_;
    while (const size_t written = stream_.Write(rest)) rest = rest.subspan(written);
    // Nothing was taken, so lastWritten_ stays and the write time-out runs on. With 60 of 100
    // bytes taken, rest holds 40 and the first 60 are erased.
    if (rest.size() == outgoing_.size()) return;
    lastWritten_ = Now();
    outgoing_.erase(outgoing_.begin(), outgoing_.end() - static_cast<ptrdiff_t>(rest.size()));
}

void TcpConnection::Send(std::span<const uint8_t> bytes) {
    std::string problem;
    {
        const std::lock_guard lock(mutex_);
        if (state_ != State::Connected) return;
        traffic_.sent += static_cast<int>(bytes.size());
        // The clock starts only with an empty queue; else an owner who keeps sending would put off
        // the time-out for ever.
        if (outgoing_.empty()) lastWritten_ = Now();
        outgoing_.insert(outgoing_.end(), bytes.begin(), bytes.end());
        try {
            WriteOutgoing();
            return;
        } catch (const SocketError& error) {
            problem = error.what();
        }
    }
    Lose(Failure::Writing, problem);
}

}  // namespace grindle
