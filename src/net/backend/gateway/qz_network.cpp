#include "net/backend/gateway/qz_network.h"

#include <algorithm>
#include <thread>

#include "foundation/core/enum_names.h"
#include "foundation/logging/logger.h"
#include "net/backend/gateway/guard.h"

namespace grindle {
namespace {

constexpr const char* kChannel = "Comms";
constexpr const char* kPing = "ping";
constexpr int kMostSends = NetworkResponseListener::kMostSends;
// A gateway that lives answers a ping at once.
constexpr std::chrono::milliseconds kLongestPing(2000);
// A connection that ends sooner was no use. The device's sleep counts, as no gateway waits for it
// to wake.
constexpr std::chrono::seconds kShortLife(10);
// More are not counted: a gateway that works again is trusted within a minute.
constexpr int kMostShortLives = kMostSends + 1;

std::string Milliseconds(Ticks time) {
    return std::to_string(std::chrono::duration_cast<std::chrono::milliseconds>(time).count()) +
           "ms";
}

}  // namespace

QZNetwork::QZNetwork(NetworkConfiguration configuration, ITaskletRunner& tasklets,
                     const Clock& clock)
    : configuration_(std::move(configuration)), tasklets_(tasklets), clock_(clock) {}

// A client that has been stopped may outlive the runner of its routine.
QZNetwork::~QZNetwork() {
    if (routine_) tasklets_.StopTasklet(routine_);
}

NetworkCallPtr QZNetwork::Send(ClientServerMessageHeader header, std::vector<uint8_t> payload,
                               NetworkResponseListener listener) {
    ++lastUid_;
    if (header.tokenid.empty()) header.tokenid = "unknown-" + std::to_string(lastUid_);
    header.supportsCompression = configuration_.useCompression;
    outbound_.push_back(
        std::make_shared<NetworkCall>(std::move(header), std::move(payload), std::move(listener)));
    return outbound_.back();
}

int QZNetwork::NumberOfRequestsInQueue() const {
    const auto waits = [](const NetworkCallPtr& call) { return !call->HasEnded(); };
    return static_cast<int>(std::ranges::count_if(outbound_, waits)) + (current_ ? 1 : 0);
}

NetworkState QZNetwork::State() const {
    return connection_ ? connection_->State() : NetworkState::NotConnected;
}

// --- The connection

void QZNetwork::Connect() {
    sentConnectedEvent_ = false;
    sendReconnectEvent_ = false;
    if (State() != NetworkState::NotConnected) return;
    tasklets_.StopTasklet(routine_);
    error_ = NetworkErrorType::UNKNOWN;
    retries_ = shortLives_ = 0;
    routine_ = tasklets_.StartTasklet(Run());
}

void QZNetwork::Disconnect() {
    using Reason = NetworkCallCancelledReason;
    tasklets_.StopTasklet(std::exchange(routine_, nullptr));
    CloseConnection();
    errorMessage_.clear();
    lastSend_ = {};
    // Calls are taken out before they end: whoever hears of it may make another one.
    const NetworkCallPtr current = std::exchange(current_, nullptr);
    const std::deque<NetworkCallPtr> outbound = std::exchange(outbound_, {});
    const std::deque<InboundMessage> inbound = std::exchange(inbound_, {});
    if (current) current->Cancel(Reason::DisconnectedBeforeReceivedReply);
    for (const auto& call : outbound) call->Cancel(Reason::DisconnectedBeforeSent);
    for (const InboundMessage& message : inbound) {
        if (message.call) message.call->Cancel(Reason::DisconnectedBeforeProcessedReply);
    }
    if (Listener) Listener->OnNetworkDisconnected();
}

Routine QZNetwork::Run() {
    while (true) {
        Open();
        while (State() != NetworkState::NotConnected) {
            if (!paused_) Watch();
            co_await NextFrame{};
        }
        if (connection_) CloseForRetry();  // the connection was lost
        if (!errorMessage_.empty()) error_ = NetworkErrorType::DISCONNECT;
        Logger::LogCh(kChannel, "Disconnected:",
                      errorMessage_.empty() ? NameOf(error_) : std::string_view(errorMessage_));
        // Who may give up only since the pause has one more attempt, and so has what is asked
        // meanwhile: all may be well again.
        const bool goesOn = retries_ >= configuration_.retryCount && !MayGiveUp();
        if (goesOn) EndAwaited();
        if (const double pause = SecondsUntilRetry(); pause > 0) co_await RealSeconds{pause};
        while (paused_) co_await NextFrame{};
        if (!inbound_.empty()) {
            Deliver();  // what came just before the end
            co_await NextFrame{};
        }
        if (++retries_ > configuration_.retryCount && !goesOn && MayGiveUp()) break;
    }
    GiveUp();
    // Steps until somebody connects again, or disconnects.
    for (;; co_await NextFrame{}) EndAwaited();
}

void QZNetwork::CountLife() {
    const auto began = std::exchange(connectedAt_, std::nullopt);
    if (std::exchange(isRedirected_, false) || !began) return;
    // One that was quiet for a while may only have asked nothing, so each such while makes up for
    // just one short life.
    const int whiles = static_cast<int>(
        std::min<Ticks::rep>((clock_.SinceBoot() - *began) / kShortLife, kMostShortLives));
    shortLives_ = whiles == 0 ? std::min(shortLives_ + 1, kMostShortLives)
                              : std::max(shortLives_ - whiles, 0);
}

// The wait before another attempt: none at first. It grows once there were as many as there should
// be, and when the gateway lets the client in and soon out again: an overload would only last. But
// it is never so long that other services are gone.
double QZNetwork::SecondsUntilRetry() const {
    constexpr int kLongest = 5;
    int times = retries_ > 0 ? std::clamp(retries_ - configuration_.retryCount, 1, kLongest) : 0;
    if (shortLives_ > 1) times = std::max(times, 1 << std::min(shortLives_ - 2, 3));
    return std::chrono::duration<double>(configuration_.retryWaitTime * std::min(times, kLongest))
        .count();
}

void QZNetwork::Open() {
    lastSend_ = lastActivity_ = clock_.UtcNow();
    CloseConnection();
    sendReconnectEvent_ = sentConnectedEvent_;
    Logger::LogCh(kChannel, "Connecting " + configuration_.host + ":" +
                                std::to_string(configuration_.port) +
                                "  ssl:" + (configuration_.UsesSsl() ? "True" : "False"));
    connection_ = std::make_unique<NetworkConnection>(configuration_);
}

void QZNetwork::CloseConnection() {
    if (const auto connection = std::exchange(connection_, nullptr)) {
        errorMessage_ = connection->ErrorMessage();
        connection->Close();
    }
}

void QZNetwork::CloseForRetry() {
    CloseConnection();
    CountLife();
    PutBack();
    DispatchGuarded(kChannel, OnNetworkCloseForRetry, lastReceive_);
}

void QZNetwork::GiveUp() {
    EndAwaited();
    if (Listener) Listener->OnNetworkDisconnected();
    if (Listener) Listener->OnFatalError(error_);
}

// Calls do not wait for ever: only those that need no answer stay for the next connection.
void QZNetwork::EndAwaited() {
    if (outbound_.empty()) return;
    std::vector<NetworkCallPtr> awaited;
    std::erase_if(outbound_, [&](const NetworkCallPtr& call) {
        if (call->listener_.onCancelled) awaited.push_back(call);
        return call->listener_.onCancelled != nullptr;
    });
    for (const NetworkCallPtr& call : awaited) {
        call->Cancel(NetworkCallCancelledReason::DisconnectedBeforeReceivedReply);
    }
}

// --- Each frame

void QZNetwork::Watch() {
    const UtcTime now = clock_.UtcNow();
    if (connection_->TakeActivity()) {
        lastActivity_ = now;
        hasHeard_ = true;
    }
    if (IsLost(now)) return CloseForRetry();
    if (State() != NetworkState::Connected) return;
    if (!connectedAt_) connectedAt_ = clock_.SinceBoot();
    TellOfConnection();
    QueuePing(now);
    SendNext();
    if (!ReceiveNext()) {
        error_ = NetworkErrorType::DECODE;
        return CloseForRetry();
    }
    if (inbound_.empty()) return CheckAnswer(now);
    Deliver();
}

bool QZNetwork::IsLost(UtcTime now) {
    const Ticks silent = now - lastActivity_;
    if (silent + configuration_.timeTravelTolerance < Ticks(0)) {
        Logger::LogCh(kChannel, "!!! Time gone backward!",
                      Milliseconds(silent) + ". Restarting to avoid confusion.");
        return true;
    }
    if (State() == NetworkState::Connected || silent <= configuration_.connectionTimeout) {
        return false;
    }
    Logger::LogCh(kChannel, "!!! Waited too long (" + Milliseconds(silent) + ")",
                  "for connection to be established.");
    error_ = NetworkErrorType::TIMEOUT;
    return true;
}

// --- Calls without an answer

// A missing answer is the fault of the service, unless nothing comes at all, not even a sign of
// life. The connection was there, so the next attempt is the first of a series.
void QZNetwork::CheckAnswer(UtcTime now) {
    if (!current_ || !connection_ || current_->expiryTime_ >= now) return;
    Logger::LogCh(kChannel, "!!! Waited too long (" + Milliseconds(now - lastActivity_) + ")",
                  "for response.", current_->header_.service);
    const bool isPing = current_->header_.service == kPing;
    if (connection_->IsHalfway() || (isPing && !hasHeard_)) {
        error_ = NetworkErrorType::TIMEOUT;
        retries_ = 0;
        return CloseForRetry();
    }
    PutBack();
}

void QZNetwork::PutBack() {
    const NetworkCallPtr call = std::exchange(current_, nullptr);
    const std::string service = call ? call->header_.service : kPing;
    if (service == kPing || call->HasEnded()) return;
    // The next connection is far away after so many that were no use. Who calls the same service
    // again knows after one attempt.
    const bool isKnown = !connection_ && shortLives_ > kMostSends;
    const int most = connection_ ? call->listener_.mostSends : kMostSends;
    const bool isOver = isKnown || call->sends_ >= most;
    if (!isOver) {
        call->status_ = NetworkCallStatus::Queued;
        outbound_.push_front(call);
    }
    std::ranges::stable_partition(
        outbound_, [&](const auto& other) { return other->header_.service != service; });
    Ping(kLongestPing);
    if (isOver) call->Cancel(NetworkCallCancelledReason::NeverAnswered);
}

void QZNetwork::TellOfConnection() {
    if (!std::exchange(sentConnectedEvent_, true)) {
        if (Listener) Guard(kChannel, [&] { Listener->OnNetworkConnected(); });
    } else if (std::exchange(sendReconnectEvent_, false)) {
        DispatchGuarded(kChannel, OnNetworkConnectedAfterRetry, lastReceive_);
    }
}

void QZNetwork::QueuePing(UtcTime now) {
    const auto pause = configuration_.keepAliveTimer;
    if (pause.count() < 1 || current_ || !outbound_.empty() || now - lastSend_ <= pause) return;
    Ping({});
}

// A ping goes before all that waits.
void QZNetwork::Ping(std::chrono::milliseconds timeOut) {
    ClientServerMessageHeader header;
    header.service = header.tokenid = kPing;
    Send(std::move(header), {}, {.timeoutMilliseconds = static_cast<int>(timeOut.count())});
    std::rotate(outbound_.begin(), outbound_.end() - 1, outbound_.end());
}

void QZNetwork::SendNext() {
    std::erase_if(outbound_, [](const NetworkCallPtr& call) { return call->HasEnded(); });
    if (current_ || outbound_.empty() || State() != NetworkState::Connected) return;
    current_ = std::move(outbound_.front());
    outbound_.pop_front();
    hasHeard_ = false;
    lastSend_ = clock_.UtcNow();
    const std::vector<uint8_t> frame =
        current_->PrepareToSend(clock_, configuration_.responseTimeout);
    Logger::LogCh(kChannel, ">>> Send:", current_->header_.tokenid, "size:", frame.size());
    connection_->Send(frame);
}

bool QZNetwork::ReceiveNext() {
    const auto body = connection_ ? connection_->PopReceivedMessage() : std::nullopt;
    if (!body) return true;
    try {
        Accept(NetworkResponse::Decode(*body));
        return true;
    } catch (const Error& error) {
        Logger::LogCh(kChannel, "--- Decode message failed. length:", body->size(),
                      "error:", error.what());
        return false;
    }
}

void QZNetwork::Accept(NetworkResponse response) {
    const ServerClientMessageHeader& header = *response.header;
    Logger::LogCh(kChannel, "<<< Received:", header.tokenid, "@", header.timestamp,
                  "size:", response.payload.size());
    if (header.status == GatewayStatus::GW_REDIRECT) return Redirect(header);
    if (header.status == GatewayStatus::GW_WAIT_AND_RETRY) {
        Logger::LogCh(kChannel,
                      "--- GatewayStatus.GW_WAIT_AND_RETRY, closing connection temporially");
        return CloseForRetry();
    }
    lastReceive_ = clock_.UtcNow();
    retries_ = 0;
    inbound_.push_back({TakeAnswered(header.tokenid), std::move(response)});
}

// The call that an answer belongs to, or null. A late one may be for a call that is to go out
// again.
NetworkCallPtr QZNetwork::TakeAnswered(const std::string& token) {
    const auto isAnswered = [&](const NetworkCallPtr& call) {
        return call && call->sends_ > 0 && call->header_.tokenid == token;
    };
    if (isAnswered(current_)) return std::exchange(current_, nullptr);
    const auto late = std::ranges::find_if(outbound_, isAnswered);
    if (late == outbound_.end()) return nullptr;
    const NetworkCallPtr call = *late;
    outbound_.erase(late);
    return call;
}

void QZNetwork::Redirect(const ServerClientMessageHeader& header) {
    Logger::LogCh(kChannel, "--- GatewayStatus.GW_REDIRECT, updating host to:",
                  header.redirectHost + ":" + std::to_string(header.redirectPort));
    if (!header.redirectHost.empty()) configuration_.host = header.redirectHost;
    if (header.redirectPort != 0) configuration_.port = header.redirectPort;
    if (configuration_.port == 443) configuration_.useSsl = true;
    isRedirected_ = true;
    CloseForRetry();
}

void QZNetwork::Deliver() {
    while (!inbound_.empty()) {
        InboundMessage message = std::move(inbound_.front());
        inbound_.pop_front();
        Deliver(message);
    }
}

void QZNetwork::Deliver(InboundMessage& message) {
    constexpr std::chrono::minutes kLongestWay(1);
    if (message.call) {
        message.response.hasWaited = clock_.SinceBoot() - message.call->sentAt_ > kLongestWay;
        Guard(kChannel, [&] { message.call->ProcessResponse(message.response); });
    } else if (!OnPushMessageReceived.Listeners().empty()) {
        DispatchGuarded(kChannel, OnPushMessageReceived, message.response);
    } else {
        Logger::WarnCh(kChannel, "Could not find message with token id:",
                       message.response.header->tokenid + ".",
                       "No server push message handlers registered.");
    }
}

// --- Going away

bool QZNetwork::FlushCallsBlocking(double secondsGiven, bool processResponses) {
    constexpr std::chrono::milliseconds kRound{100};
    const SteadyTime end =
        SteadyTime::clock::now() + std::chrono::duration_cast<SteadyTime::duration>(
                                       std::chrono::duration<double>(secondsGiven));
    bool isDone = false;
    while (!isDone && State() == NetworkState::Connected && SteadyTime::clock::now() < end) {
        SendNext();
        if (!ReceiveNext()) {
            CloseForRetry();
            break;
        }
        isDone = NumberOfRequestsInQueue() == 0;
        // An answer that is overdue will not come on this connection.
        if (!isDone && current_ && current_->expiryTime_ < clock_.UtcNow()) break;
        if (!isDone) std::this_thread::sleep_for(kRound);
    }
    if (processResponses) Deliver();
    return isDone;
}

}  // namespace grindle
