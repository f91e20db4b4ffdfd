#pragma once

#include <optional>
#include <string>

#include "foundation/http/http_client.h"
#include "foundation/time/date_time.h"

namespace grindle {

class ServerTime;
class SettingsStore;

// Lets a device use services of the cloud without an account: the pool gives it an identity, which
// it keeps, and for that the right to send, for an hour or so.
class IdentityPool {
  public:
    struct Credentials {
        std::string AccessKeyId;
        std::string SecretKey;
        std::string SessionToken;
        DateTime Expiration;
    };

    IdentityPool(std::string id, std::string url, HttpClient& http, SettingsStore& store,
                 const ServerTime& time)
        : id_(std::move(id)), url_(std::move(url)), http_(http), store_(store), time_(time) {}

    // Gets new credentials if the last ones end soon. Without success there are none, and Problem
    // says why.
    Routine Renew();
    const std::optional<Credentials>& Get() const { return credentials_; }
    const std::string& Problem() const { return problem_; }
    // A service has refused the credentials. Where that was for the clock of this device, its
    // answer tells the right time.
    void Forget(const HttpReply& refusal);
    // The time by the clock of the cloud, as far as that is known.
    DateTime Now() const;

  private:
    HttpRequest Ask(const char* what, const char* name, const std::string& value) const;
    void TakeIdentity(const HttpReply& reply);
    void TakeCredentials(const HttpReply& reply);
    void Fail(const std::string& what, const HttpReply& reply);

    const std::string id_;
    const std::string url_;
    HttpClient& http_;
    SettingsStore& store_;
    const ServerTime& time_;
    std::chrono::milliseconds clockIsLate_{0};
    std::optional<Credentials> credentials_;
    std::string problem_;
};

}  // namespace grindle
