#pragma once

#include <algorithm>
#include <functional>
#include <map>
#include <memory>
#include <vector>

#include "net/match/protocol/input_sync_consts.h"
#include "net/match/protocol/sync_message.h"
#include "net/match/transport/sync_transport.h"
#include "support/hex.h"

namespace grindle {

// The player's side of a line to a TestRelay, which the test may cut.
class TestTransport : public IVexaSyncProtocolClient {
  public:
    using OnBytes = std::function<void(std::span<const uint8_t>)>;

    TestTransport(const TransportSettings& settings, OnBytes onBytes)
        : settings_(settings), onBytes_(std::move(onBytes)) {}

    void Connect() override { status_.state = ConnectionState::Connected; }
    void Close() override { status_.state = ConnectionState::NotConnected; }
    ConnectionStatus GetStatus() const override { return status_; }
    void Send(std::span<const uint8_t> bytes) override {
        if (status_.state != ConnectionState::Connected) return;
        stats_.totalBytesSent += static_cast<int>(bytes.size());
        onBytes_(bytes);
    }
    void SendUnreliable(std::span<const uint8_t> bytes) override { Send(bytes); }
    int ReadInto(std::span<uint8_t>) override { return 0; }
    void ReadUsing(const Reader& reader) override {
        const std::vector<uint8_t> bytes = unread_;
        BufferIO buffer(bytes);
        const LifeGuard alive = alive_;
        const int used = reader(buffer);
        if (*alive) unread_.erase(unread_.begin(), unread_.begin() + used);
    }
    NetworkStats GetStats() const override { return stats_; }
    ~TestTransport() override { *alive_ = false; }

    void Receive(std::span<const uint8_t> bytes) {
        if (status_.state != ConnectionState::Connected) return;
        unread_.insert(unread_.end(), bytes.begin(), bytes.end());
        if (settings_.directReadCallback) settings_.directReadCallback(bytes);
    }
    void Fail(ConnectionErrors error) { status_.Fail(error, "cut"); }

  private:
    using LifeGuard = std::shared_ptr<bool>;

    const TransportSettings settings_;
    const OnBytes onBytes_;
    const LifeGuard alive_ = std::make_shared<bool>(true);
    ConnectionStatus status_;
    std::vector<uint8_t> unread_;
    NetworkStats stats_;
};

// A relay server in the test's process, as small as the protocol allows. Players are told by the
// first byte of what they authenticate with.
class TestRelay {
  public:
    std::unique_ptr<IVexaSyncProtocolClient> Connect(const TransportSettings& settings) {
        const auto id = std::make_shared<int>(0);
        auto line = std::make_unique<TestTransport>(
            settings, [this, id](auto bytes) { OnBytes(*id, bytes); });
        newest_ = line.get();
        return line;
    }
    // The next frame, with everything that came since the last.
    void Tick() {
        BufferIO frame;
        frame.Write(static_cast<uint32_t>(++frameCount));
        frame.Write(std::span<const uint8_t>(queued_.GetBytes(0)));
        queued_.ResetPositionAndLength();
        BufferIO message;
        WriteSyncMessage(message, InputSyncConsts::SYNC_FRAME_CODE, 0, frame.GetBytes(0));
        frames_.push_back(message.GetBytes(0));
        for (const auto& [id, line] : following_) line->Receive(frames_.back());
    }
    void Say(uint8_t code, std::span<const uint8_t> payload, int sender = 0) {
        BufferIO message;
        WriteSyncMessage(message, code, sender, payload);
        newest_->Receive(message.GetBytes(0));
    }
    void Cut(int id, ConnectionErrors error) {
        following_.erase(id);
        lines_.at(id)->Fail(error);
    }
    TestTransport& Newest() { return *newest_; }
    std::vector<std::string> Take() { return std::exchange(received, {}); }

    std::vector<uint8_t> setup;
    int framesPerPage = 1000;
    int frameCount = 0;
    std::vector<std::string> received;  // in hexadecimal, but for inputs

  private:
    using Codes = InputSyncConsts;

    void OnBytes(int& id, std::span<const uint8_t> bytes) {
        BufferIO input(bytes);
        const uint8_t code = input.ReadByte();
        const std::vector<uint8_t> payload = input.ReadSizedBytes();
        if (Codes::IsWithinQueueRange(code)) {
            if (id != 0) WriteSyncMessage(queued_, code, id, payload);
            return;
        }
        received.push_back(Text(bytes));
        if (code == Codes::REQUEST_AUTHENTICATE) {
            id = payload.at(0);
            lines_[id] = newest_;
            if (joined_.insert({id, true}).second) {
                WriteSyncMessage(queued_, Codes::PLAYER_JOINED_CODE, id, {});
            }
            std::vector<uint8_t> welcome{payload[0]};
            welcome.insert(welcome.end(), setup.begin(), setup.end());
            Say(Codes::AUTHENTICATED, welcome);
        } else if (code == Codes::REQUEST_SYNC_CODE) {
            BufferIO request(payload);
            SendHistory(id, static_cast<int>(request.ReadUint()));
        }
    }
    void SendHistory(int id, int from) {
        const int last = std::min(frameCount, from + framesPerPage);
        BufferIO messages;
        for (int i = from; i < last; ++i) {
            messages.Write(std::span<const uint8_t>(frames_[static_cast<size_t>(i)]));
        }
        BufferIO history;
        history.Write(static_cast<uint32_t>(frameCount * 67));
        history.Write(last < frameCount);
        history.WriteSized(Hex("AA BB"));
        history.WriteSized(messages.GetBytes(0));
        BufferIO message;
        WriteSyncMessage(message, Codes::SYNC_HISTORY, 0, history.GetBytes(0));
        lines_.at(id)->Receive(message.GetBytes(0));
        if (last == frameCount) following_[id] = lines_.at(id);
    }

    TestTransport* newest_ = nullptr;
    std::map<int, TestTransport*> lines_;
    std::map<int, TestTransport*> following_;
    std::map<int, bool> joined_;
    BufferIO queued_;
    std::vector<std::vector<uint8_t>> frames_;
};

}  // namespace grindle
