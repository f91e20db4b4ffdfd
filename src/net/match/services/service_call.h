#pragma once

#include <cstdint>
#include <memory>
#include <string>

#include "config/transfer/match.h"
#include "foundation/http/http_client.h"
#include "protostore/json/tessel_json.h"

namespace grindle {

// One request to a service that speaks JSON, and its answer. Routines wait for it.
class ServiceCall : public Waitable {
  public:
    // With a body it is a POST.
    ServiceCall(HttpClient& http, std::string url, const ProtoItem* body = nullptr);

    bool Finished() const override { return exchange_->Finished(); }

    // All below: once it is finished.

    // 200, the code in the body of an error, the HTTP status of one without, or 0 when there was
    // no answer.
    int64_t Code() const;
    bool Failed() const { return Code() != 200; }
    std::string ErrorText() const;
    std::string_view Text() const { return exchange_->Reply().Text(); }
    std::span<const uint8_t> Bytes() const { return exchange_->Reply().body; }
    // Throws when it is no such record.
    template <class Record>
    Box<Record> Answer() const {
        auto record = TesselJson::Deserialize<Record>(Text());
        if (!record) throw Error("The service answered nothing.");
        return record;
    }

  private:
    const std::shared_ptr<const HttpExchange> exchange_;
};

// Records as they travel inside JSON. Reading throws for anything else.
std::string ToBase64(const ProtoItem& record);
std::shared_ptr<const WorldSetupTO> SetupFromBase64(std::string_view text, TesselRoot& root);

}  // namespace grindle
