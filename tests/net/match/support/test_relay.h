/*
 * Joins clients and a small relay server in one thread, without a network. What a TestTransport
 * sends goes through the toRelay of its wire into the relay, which cuts it into messages and
 * answers at once; the answers wait in the wire's unread bytes for ReadUsing. A client first
 * authenticates, then asks for history page by page, and gets live frames from Tick once he has
 * the last page. The relay has to outlive the use of its wires, because toRelay holds a pointer to
 * it.
 */
#pragma once

#include <algorithm>
#include <functional>
#include <map>
#include <memory>
#include <set>
#include <vector>

#include "net/match/protocol/input_sync_consts.h"
#include "net/match/protocol/sync_message.h"
#include "net/match/support/relay_line.h"
#include "net/match/transport/sync_transport.h"
#include "support/hex.h"

namespace grindle {

// What lies between a player and a TestRelay. It outlives his transport; the test may cut it.
struct TestWire {
    void Receive(std::span<const uint8_t> bytes) {
        // Bytes for a wire that is closed or cut are lost, not kept for a later connection.
        if (status.state != ConnectionState::Connected) return;
        unread.insert(unread.end(), bytes.begin(), bytes.end());
        // The callback sees the bytes as soon as they come, but they also stay in unread until
        // ReadUsing takes them.
        if (settings.directReadCallback) settings.directReadCallback(bytes);
    }
    void Fail(ConnectionErrors error) { status.Fail(error, "cut"); }

    TransportSettings settings;
    std::function<void(std::span<const uint8_t>)> toRelay;
    ConnectionStatus status;
    std::vector<uint8_t> unread;
};

class TestTransport : public IVexaSyncProtocolClient {
  public:
    explicit TestTransport(std::shared_ptr<TestWire> wire) : wire_(std::move(wire)) {}

    void Connect() override { wire_->status.state = ConnectionState::Connected; }
    void Close() override { wire_->status.state = ConnectionState::NotConnected; }
    ConnectionStatus GetStatus() const override { return wire_->status; }
    void Send(std::span<const uint8_t> bytes) override {
        if (wire_->status.state == ConnectionState::Connected) wire_->toRelay(bytes);
    }
    void SendUnreliable(std::span<const uint8_t> bytes) override { Send(bytes); }
    // Gives nothing: a client gets at the unread bytes only through ReadUsing.
    int ReadInto(std::span<uint8_t>) override { return 0; }
    void ReadUsing(const Reader& reader) override {
        const std::shared_ptr<TestWire> wire = wire_;  // the reader may destroy this transport
        BufferIO buffer(wire->unread);
        // The reader tells how many bytes it has used. The rest, such as half a message, stays for
        // the next call.
        const int used = reader(buffer);
        wire->unread.erase(wire->unread.begin(), wire->unread.begin() + used);
    }
    NetworkStats GetStats() const override { return {}; }

  private:
    const std::shared_ptr<TestWire> wire_;
};

// A relay server in the test's thread, as small as the protocol allows. Players are told by the
// first byte of what they authenticate with.
class TestRelay : public IRelay {
  public:
    void Receive(const RelayLinePtr& line, std::span<const uint8_t> bytes) override {
        line->unread.insert(line->unread.end(), bytes.begin(), bytes.end());
        BufferIO input(line->unread);
        int used = 0;
        // The shortest message has two bytes, its code and a size of 0.
        while (input.Available() > 1) {
            const uint8_t code = input.ReadByte();
            uint32_t size = 0;
            // The message is not complete yet. used still points to its code, so it is read again
            // from there when more has come: with a size of 2, the first 3 of its 4 bytes wait for
            // the last.
            if (!input.TryReadUint(size) || size > static_cast<uint32_t>(input.Available())) break;
            const std::vector<uint8_t> payload = input.ReadBytes(size);
            if (!InputSyncConsts::IsWithinQueueRange(code)) {
                received.push_back(
                    Text(std::span(line->unread)
                             .subspan(static_cast<size_t>(used),
                                      static_cast<size_t>(input.Position() - used))));
            }
            used = input.Position();
            OnMessage(line, code, payload);
        }
        line->unread.erase(line->unread.begin(), line->unread.begin() + used);
    }
    // Sends the next frame, with everything that came since the last.
    void Tick() {
        BufferIO frame;
        frame.Write(static_cast<uint32_t>(++frameCount));
        frame.Write(std::span<const uint8_t>(queued_.GetBytes(0)));
        // Each input belongs to one frame, so the next one starts empty.
        queued_.ResetPositionAndLength();
        BufferIO message;
        WriteSyncMessage(message, Codes::SYNC_FRAME_CODE, 0, frame.GetBytes(0));
        // Frame n lies at index n - 1 as a complete message, so SendHistory can string the stored
        // bytes together as they are.
        frames_.push_back(message.GetBytes(0));
        for (const auto& [id, line] : following_) line->send(frames_.back());
    }

    // The transport of a client in this process, with settings as for a real one.
    std::unique_ptr<IVexaSyncProtocolClient> Connect(const TransportSettings& settings) {
        const auto line = std::make_shared<RelayLine>();
        newest_ = std::make_shared<TestWire>();
        newest_->settings = settings;
        newest_->toRelay = [this, line](auto bytes) { Receive(line, bytes); };
        // Weak, because the wire already owns the line through toRelay. A shared pointer here
        // would close the circle and keep both alive for ever.
        line->send = [wire = std::weak_ptr(newest_)](auto bytes) {
            if (const auto there = wire.lock()) there->Receive(bytes);
        };
        return std::make_unique<TestTransport>(newest_);
    }
    TestWire& Newest() { return *newest_; }
    void Cut(int player, ConnectionErrors error) {
        // The player must have authenticated, or at() below throws. joined_ keeps his number, so
        // coming back does not announce him a second time.
        following_.erase(player);
        wires_.at(player)->Fail(error);
    }
    void Say(uint8_t code, std::span<const uint8_t> payload, int sender = 0) {
        BufferIO message;
        WriteSyncMessage(message, code, sender, payload);
        // Goes to the client that connected last, whichever player that is.
        newest_->Receive(message.GetBytes(0));
    }
    std::vector<std::string> Take() { return std::exchange(received, {}); }

    std::vector<uint8_t> setup;
    int framesPerPage = 1000;
    int frameCount = 0;
    std::vector<std::string> received;  // in hexadecimal, but for inputs

  private:
    using Codes = InputSyncConsts;

    void OnMessage(const RelayLinePtr& line, uint8_t code, const std::vector<uint8_t>& payload) {
        if (Codes::IsWithinQueueRange(code)) {
            // Inputs wait for the next Tick under the player's number. Those from a line that has
            // not authenticated are dropped.
            if (line->player != 0) WriteSyncMessage(queued_, code, line->player, payload);
        } else if (code == Codes::REQUEST_AUTHENTICATE) {
            line->player = payload.at(0);
            // Takes the newest wire for the one behind this line, so a client has to authenticate
            // before the next one connects.
            wires_[line->player] = newest_;
            if (joined_.insert(line->player).second) {
                WriteSyncMessage(queued_, Codes::PLAYER_JOINED_CODE, line->player, {});
            }
            // The answer repeats the player's number and adds the setup behind it.
            std::vector<uint8_t> welcome{payload[0]};
            welcome.insert(welcome.end(), setup.begin(), setup.end());
            Answer(line, Codes::AUTHENTICATED, welcome);
        } else if (code == Codes::REQUEST_SYNC_CODE) {
            BufferIO request(payload);
            SendHistory(line, static_cast<int>(request.ReadUint()));
        }
    }
    static void Answer(const RelayLinePtr& line, uint8_t code, std::span<const uint8_t> payload) {
        BufferIO message;
        WriteSyncMessage(message, code, 0, payload);
        line->send(message.GetBytes(0));
    }
    void SendHistory(const RelayLinePtr& line, int from) {
        // from is the number of frames to skip. With 5 frames and pages of 2, from 0 gives frames
        // 1 and 2 and says that more follow, while from 4 gives frame 5 and is the last page.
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
        Answer(line, Codes::SYNC_HISTORY, history.GetBytes(0));
        // Live frames begin only with the last page. Earlier they would leave a gap after the
        // history sent so far.
        if (last == frameCount) following_[line->player] = line;
    }

    std::shared_ptr<TestWire> newest_;
    std::map<int, std::shared_ptr<TestWire>> wires_;  // by player
    std::map<int, RelayLinePtr> following_;
    std::set<int> joined_;
    BufferIO queued_;
    std::vector<std::vector<uint8_t>> frames_;
};

}  // namespace grindle
