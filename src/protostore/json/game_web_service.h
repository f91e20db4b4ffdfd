#pragma once

#include <cstdint>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "foundation/http/http_client.h"
#include "protostore/json/tessel_json.h"

namespace grindle {

// The way to all services that speak JSON over HTTP. The answer is in the request:
//
//     const auto request = std::make_shared<GameWebService::Request>(url, &body);
//     co_await web.SendRequest(request);
//     if (!request->HasResponseError()) Use(*request->GetDeserializedResponse<SyncResponse>());
class GameWebService {
  public:
    static constexpr int64_t OK_RESPONSE_CODE = 200;  // all others are failures

    struct Request {
        // A request with a body is a POST. Throws when the body cannot be written as JSON.
        explicit Request(std::string url, const ProtoItem* body = nullptr);

        const std::string url;
        const std::optional<std::string> body;  // as it is sent
        bool isSecret = false;                  // fails rather than travel in the clear
        bool expectsBinaryResponse = false;     // and wants its bytes as they travel
        size_t maxResponseSize = 64 << 20;
        double secondsGiven = 0;  // for the whole answer; 0: as long as something comes

        // The answer, which is there once the routine has ended.

        bool HasResponseError() const { return !succeeded; }
        // The answer as a record. Throws when it is none of that type.
        template <class Record>
        Box<Record> GetDeserializedResponse() const {
            auto record = TesselJson::Deserialize<Record>(responseString);
            if (!record) throw JsonFormatError("The service answered nothing.");
            return record;
        }

        bool succeeded = false;
        // The status, or the code that the service gave with its refusal; 0 without an answer.
        int64_t responseCode = 0;
        std::string responseError;
        bool errorIsFromService =
            false;  // its own words, fit for players; else those of the network
        std::string responseString;
        std::vector<uint8_t> responseBytes;
    };

    explicit GameWebService(HttpClient& http) : http_(http) {}

    // Sends a request, and ends with the answer or without one. Any number may be on their way.
    Routine SendRequest(std::shared_ptr<Request> request);

  private:
    HttpClient& http_;
};

}  // namespace grindle
