#pragma once

#include "analytics/kinesis/event_dispatcher.h"
#include "analytics/kinesis/identity_pool.h"
#include "foundation/http/http_client.h"
#include "foundation/routines/tasklets.h"

namespace grindle {

class GameApplicationAnalytics;

// Sends each payload as one record to a delivery stream of the cloud, as somebody whom an identity
// pool vouches for.
class KinesisFirehoseEventDispatcher : public IEventDispatcher {
  public:
    struct Settings {
        std::string CognitoIdentityPool;
        std::string CognitoRegion;
        std::string KinesisDeliveryStreamName;
        std::string Address;  // for tests: of both services; empty for the real ones
    };
    KinesisFirehoseEventDispatcher(const Settings& settings, HttpClient& http, SettingsStore& store,
                                   const ServerTime& time,
                                   const GameApplicationAnalytics& application);

    void Send(std::string payload, Callback callback) override;
    bool MaySend() const override;
    void Work() override;

  private:
    Routine Deliver(std::string payload);
    void Answer(const std::optional<DeliveryFailure>& failure);
    HttpRequest MakeRequest(std::string_view payload) const;
    std::optional<DeliveryFailure> Judge(const HttpReply& reply);

    const std::string stream_;
    const std::string url_;
    HttpClient& http_;
    const GameApplicationAnalytics& application_;
    IdentityPool pool_;
    Callback callback_;  // of the delivery that is on its way
    Tasklets tasklets_;  // its own, as the last events are sent after the last frame
};

}  // namespace grindle
