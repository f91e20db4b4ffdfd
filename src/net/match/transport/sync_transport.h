#pragma once

#include <chrono>
#include <cstdint>
#include <functional>
#include <span>
#include <string>
#include <string_view>

#include "foundation/bytes/buffer_io.h"

namespace grindle {

enum class ConnectionState { NotConnected, Connecting, Connected };

// Reasons why a connection ended. Their names go into logs, their numbers into reports.
enum class ConnectionErrors {
    None,
    ServerDisconnected,         // the relay says that it has dropped the connection
    CouldNotConnect,            // no answer, or the network takes nothing
    TimedOut,                   // the relay has gone silent
    HandshakeFailure,           // its first answer claims to have more than was sent
    FirstTokenWasBlank,         // its first answer gives the connection no token
    ReceivedTooSmall,           // a datagram without a whole header
    ErrorWithTheirSeq,          // it acknowledges what was never sent
    ErrorReading,               // receiving failed
    ErrorKeepAlive,             // the network thread failed
    TheirSequenceIdWasTooHigh,  // it is further ahead than it could be
    UnexpectedInternalState,    // the connection has used up its numbers
    SSL_Failure,                // no secure connection, or not to whom we asked for
    TCP_StreamInitError,        // never; holds the place of its number
    SendPayloadTooBig,
};

struct ConnectionStatus {
    ConnectionState state = ConnectionState::NotConnected;
    ConnectionErrors error = ConnectionErrors::None;
    std::string exception;  // what the system said about it, if anything

    // Ends the connection. Only the first error counts, the others are its echo; false for those.
    bool Fail(ConnectionErrors reason, const std::string& systemSaid);
};

struct NetworkStats {
    int numOfResends = 0;
    int numOfPacketSkips = 0;
    int numOfDupes = 0;
    int totalBytesReceived = 0;
    int totalBytesSent = 0;
    int totalDupeSize = 0;
    int packetsSent = 0;
    int packetsReceived = 0;

    bool operator==(const NetworkStats&) const = default;
    // The sum of both, for a match that took several connections.
    NetworkStats GetCombined(const NetworkStats& other) const;
};

// Settings that both transports are told. The two functions run on the network thread as well as on
// the caller's, and must not call the transport.
struct TransportSettings {
    std::string host;
    int port = 0;
    std::chrono::milliseconds timeOut{};
    bool verbose = false;  // a line for every datagram
    std::function<void(std::string_view line)> logHandler;
    // Sees the stream's bytes the moment they arrive, each byte once and in order, while the owner
    // may not come to read them before its next frame.
    std::function<void(std::span<const uint8_t> bytes)> directReadCallback;

    void Log(std::string_view line) const {
        if (logHandler) logHandler(line);
    }
};

struct HostAndPort {
    std::string host;  // empty when there was none
    int port = 0;
};
// Splits "relay.example:9000" at the last colon. Throws an ArgumentError when no number follows it.
HostAndPort GetHostAndPort(std::string_view text);

// A connection to the relay of a match: a reliable, ordered stream of bytes each way, over UDP or
// TCP. Where messages begin and end is the business of the protocol above.
//
// The owner calls it from one thread and polls State and DisconnectedError. Nothing here waits for
// the network, and no trouble with the network throws: it closes the connection and leaves its
// reason. After that a transport can connect again, from the start.
class IVexaSyncProtocolClient {
  public:
    // A reader gets all bytes that were not read yet and returns how many it has used; the others
    // come again. The buffer is good until it returns. It may send, close, and even destroy the
    // transport.
    using Reader = std::function<int(BufferIO& unread)>;

    virtual ~IVexaSyncProtocolClient() = default;

    // Starts to connect; throws when it is connecting or connected already.
    virtual void Connect() = 0;
    virtual void Close() = 0;

    virtual ConnectionStatus GetStatus() const = 0;
    ConnectionState State() const { return GetStatus().state; }
    // An error means that the connection is lost, whatever the state.
    ConnectionErrors DisconnectedError() const { return GetStatus().error; }
    std::string DisconnectedException() const { return GetStatus().exception; }

    virtual void Send(std::span<const uint8_t> bytes) = 0;
    // Sends bytes at once and at most once: what the next message replaces anyway. TCP sends them
    // like the rest.
    virtual void SendUnreliable(std::span<const uint8_t> bytes) = 0;

    // Fills the target; returns how many bytes were there, which may be more than it took.
    virtual int ReadInto(std::span<uint8_t> target) = 0;
    virtual void ReadUsing(const Reader& reader) = 0;

    virtual NetworkStats GetStats() const = 0;
};

}  // namespace grindle
