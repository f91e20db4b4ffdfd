/*
 * Runs the server's end of the socket: Work accepts connections, reads each one and drops those
 * that are over. Receive takes a frame through the token watch, the switches, the ticket lookup
 * and the service, then sends the answer with the request's tokenid. A connection belongs to an
 * account from its first valid ticket or login on, and Push and the presence callback go by that.
 */
#include "peers/gateway/test_gateway.h"

#include <algorithm>

#include "foundation/bytes/gzip.h"
#include "foundation/time/server_time.h"

namespace grindle {
namespace {

// The bytes of a frame. A body that is worth it travels compressed.
std::vector<uint8_t> FrameOf(ServerClientMessageHeader header, const Bytes& payload,
                             bool mayCompress) {
    // A payload of exactly 100 bytes still travels plain. The header's flag decides what is
    // framed, so the two can't disagree.
    constexpr size_t kWorthIt = 100;
    header.timestamp = DateTimeToUnixMs(ServerTime().GetCurrentTime());
    header.compressed = mayCompress && payload.size() > kWorthIt;
    return MakeFrame(header, header.compressed ? Gzip(payload) : payload);
}

}  // namespace

void TestGateway::Work() {
    while (FileDescriptor socket = listener_.Accept()) lines_.emplace_back(std::move(socket));
    std::vector<std::string> gone;
    lines_.remove_if([&](Line& line) {
        const bool isOver = !Work(line);
        if (isOver && !line.varnel.empty()) gone.push_back(line.varnel);
        return isOver;
    });
    // Only now are the closed lines out of the list, so IsThere sees just the others. An account
    // with a second connection open stays present.
    for (const std::string& varnel : gone) {
        if (onPresence && !IsThere(varnel)) onPresence(varnel, false);
    }
}

bool TestGateway::IsThere(const std::string& varnel) const {
    return std::ranges::any_of(lines_, [&](const Line& line) { return line.varnel == varnel; });
}

bool TestGateway::Work(Line& line) {
    try {
        return line.client.Work([&](std::span<const uint8_t> bytes) {
            line.cutter.Take(bytes, [&](const Bytes& body) { Receive(line, body); });
        });
    } catch (const Error&) {  // no client of ours
        return false;
    }
}

void TestGateway::Receive(Line& line, std::span<const uint8_t> body) {
    const FrameParts parts = FrameParts::Of(body);
    const auto request = FromBytes<ClientServerMessageHeader>(parts.header);
    accounts_.Watch(request->service, body);
    const Trouble trouble = switches_.Take(request->service);
    const TestAccount* account = accounts_.FindByTicket(request->authentication);
    const GatewayAnswer answer = Ask({*request, parts.payload, account, trouble});
    // A login request carries no ticket of the new account yet, so the service's word counts over
    // the lookup.
    if (answer.account) account = answer.account;
    // Presence is told once for a line, not with each frame.
    if (account && line.varnel != account->varnel) {
        line.varnel = account->varnel;
        if (onPresence) onPresence(line.varnel, true);
    }

    ServerClientMessageHeader header;
    header.tokenid = request->tokenid;
    header.status = answer.status;
    // The service has done its work by now, and its payload still goes along. "relay:7001" becomes
    // host "relay" and port 7001.
    if (!trouble.redirect.empty()) {
        const size_t colon = trouble.redirect.find(':');
        header.status = GatewayStatus::GW_REDIRECT;
        header.redirectHost = trouble.redirect.substr(0, colon);
        header.redirectPort = std::stoi(trouble.redirect.substr(colon + 1));
    }
    const auto frame = FrameOf(header, answer.payload, request->supportsCompression);
    line.client.Send(frame, trouble);
    if (trouble.twice) line.client.Send(frame, trouble);
}

GatewayAnswer TestGateway::Ask(const GatewayCall& call) {
    const int status = call.trouble.status;
    // A forced status keeps the request from its service, so nothing changes there.
    if (status != 0) return {.status = static_cast<GatewayStatus>(status)};
    for (IGatewayService* service : services_) {
        if (service->Name() == call.header.service) return service->Answer(call);
    }
    return {.status = GatewayStatus::GW_ERROR};
}

void TestGateway::Push(const std::string& varnel, const std::string& tokenId,
                       const Bytes& payload) {
    ServerClientMessageHeader header;
    header.tokenid = tokenId;
    // Taken once for the whole push, so all lines of the account get the same trouble.
    const Trouble trouble = switches_.Take("push");
    for (Line& line : lines_) {
        if (line.varnel != varnel) continue;
        for (int i = 0; i < (trouble.twice ? 2 : 1); ++i) {
            line.client.Send(FrameOf(header, payload, true), trouble);
        }
    }
}

}  // namespace grindle
