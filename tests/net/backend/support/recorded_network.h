#pragma once

#include <string>
#include <vector>

#include "net/backend/rpc/rpc_services.h"

namespace grindle {

// A network that keeps what is sent; the test answers.
struct RecordedNetwork : INetwork {
    struct Sent {
        ClientServerMessageHeader header;
        Bytes payload;
        NetworkResponseListener listener;
    };
    std::vector<Sent> sent;

    NetworkCallPtr Send(ClientServerMessageHeader header, std::vector<uint8_t> payload,
                        NetworkResponseListener listener) override {
        sent.push_back({header, payload, listener});
        return nullptr;
    }
    // Answers what was sent last.
    void Answer(const Bytes& payload, GatewayStatus status = GatewayStatus::GW_OK,
                bool hasWaited = false) {
        NetworkResponse response{.hasWaited = hasWaited};
        response.header.Make().status = status;
        response.payload = payload;
        const NetworkResponseListener listener = sent.back().listener;
        listener.onResponse(response);
    }
    template <class Record>
    Box<Record> Last() const {
        return FromBytes<Record>(sent.back().payload);
    }
    // Answers the last call of the last batch.
    template <class Record>
    void AnswerCall(const Record& answer, int error = 0, const std::string& message = "") {
        const auto batch = Last<BatchRequest>();
        BatchResponse response;
        response.id = batch->id;
        Response& part = *response.responses.emplace_back(Response());
        part.id = batch->requests.back()->id;
        if (error != 0) part.error.Make().code = error;
        if (error != 0) part.error->message = message;
        part.body = answer.ToBytes();
        Answer(response.ToBytes());
    }

    void Connect() override {}
    void Disconnect() override {}
    void Pause() override {}
    void Resume() override {}
    bool FlushCallsBlocking(double, bool) override { return true; }
    int NumberOfRequestsInQueue() const override { return 0; }
    NetworkState State() const override { return NetworkState::Connected; }
};

// A handler that refuses what the gateway does not call fine.
struct RecordedHandler : IRpcServicesHandler {
    bool ReceiveServerClientHeader(std::string_view, const NetworkResponse& response) override {
        return response.header->status == GatewayStatus::GW_OK;
    }
    void OnNetworkConnected() override {}
    void OnNetworkDisconnected() override {}
    void OnFatalError(NetworkErrorType) override {}
};

}  // namespace grindle
