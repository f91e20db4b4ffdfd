#include "main/login/services_login.h"

#include "app/config/config.h"
#include "app/constants/app_config.h"
#include "app/settings/device_settings.h"
#include "engine/container/container.h"
#include "foundation/bytes/gzip.h"
#include "foundation/logging/logger.h"
#include "foundation/platform/app_version.h"
#include "foundation/text/number_text.h"
#include "foundation/text/qz_lang.h"
#include "main/services/bramble_comms.h"
#include "net/backend/users/user_service.h"
#include "protostore/json/game_web_service.h"

namespace grindle {
namespace {

constexpr const char* kChannel = "comms";
constexpr size_t kMaxDownload = 32 << 20;
constexpr size_t kMaxDatabase = 128 << 20;
constexpr double kLongestSync = 20;
constexpr int kForbidden = 403;

ServicesLogin::Problem NoAnswer() {
    return {.message = QZLang::Tran(
                "dialog-disconnected",
                "Could not connect to server. Please check your internet connection.")};
}

// The problem in the service's own words, or ours: those of the network are for developers.
ServicesLogin::Problem ProblemOf(const GameWebService::Request& request) {
    if (request.errorIsFromService && !request.responseError.empty()) {
        return {.message = request.responseError};
    }
    return NoAnswer();
}

ServicesLogin::Problem Nonsense(const Error& error) {
    Logger::ErrorCh(kChannel, Logger::CreateErrorHash(error.what()), error);
    return {.message = QZLang::Tran("login-nonsense",
                                    "The server answered something that this game does not "
                                    "understand. Please try again.")};
}

// Uses the database at once, and keeps it for the next start. Throws when it is none.
void Install(ConfigHandleBase& handle, const std::vector<uint8_t>& gzip) {
    if (gzip.empty()) throw Error("Bad config bytes.");
    std::vector<uint8_t> bytes = gzip;
    try {
        bytes = Gunzip(gzip, kMaxDatabase);
        handle.Set(bytes);
        handle.Save(bytes);
    } catch (const Error&) {
        // A page with an error is no database, but may say why.
        if (bytes.size() < 512) {
            Logger::WarnCh(kChannel, "Error parsing bytes, what text did we get?",
                           std::string(bytes.begin(), bytes.end()));
        }
        throw;
    }
}

}  // namespace

void ServicesLogin::Inject(Container& scope) {
    deployment_ = &scope.Get<const AppConfig>();
    scope.Get(comms_, config_, device_, web_, users_);
}

Routine ServicesLogin::LogIn() {
    comms_->Connect();
    const auto login = std::make_shared<LoginUserServiceCommand>(device_->Ruvel.Get());
    users_->Execute(login);
    co_await login;
    problem_.reset();
    if (!login->IsAnswered()) problem_ = NoAnswer();
    isRefused_ = login->Status() == ReqRepStatus::FORBIDDEN && !device_->Ruvel.Get().empty();
    if (!login->Ticket()) co_return;
    device_->Ruvel.Set(login->Ticket()->Ruvel);
    device_->Save();  // without it a newcomer could not come back after a crash
}

SyncRequest ServicesLogin::MakeRequest() {
    SyncRequest request;
    request.clientVersion = kAppVersion;
    request.gameConfig = config_->Game.Version();
    request.assetsConfig = config_->Assets.Version();
    request.langConfig = config_->Lang.Version();
    request.newsConfig = config_->News.Version();
    request.authTicket = comms_->Services().Authentication.Ticket;
    return request;
}

Routine ServicesLogin::Sync() {
    problem_.reset();
    const SyncRequest body = MakeRequest();
    const auto request =
        std::make_shared<GameWebService::Request>(deployment_->GAME_SERVICE_URL + "/sync", &body);
    request->secondsGiven = kLongestSync;
    request->isSecret = true;
    co_await web_->SendRequest(request);
    if (request->HasResponseError()) {
        problem_ = ProblemOf(*request);
        problem_->isForgotten = isRefused_ && request->responseCode == kForbidden;
        co_return;
    }
    try {
        response_ = request->GetDeserializedResponse<SyncResponse>();
        if (!response_->errorMessage.empty()) {
            problem_ = Problem{.message = response_->errorMessage, .url = response_->redirect};
        }
    } catch (const Error& error) {
        problem_ = Nonsense(error);
    }
}

// The catalogue of assets always comes with the program.
Routine ServicesLogin::DownloadNewerData() {
    co_await Download(config_->Game, response_->gameConfig);
    if (!problem_) co_await Download(config_->Lang, response_->langConfig);
    if (!problem_) co_await Download(config_->News, response_->newsConfig);
}

Routine ServicesLogin::Download(ConfigHandleBase& handle, std::string url) {
    if (url.empty()) co_return;
    Logger::LogCh(kChannel, "Downloading new config version for", handle.Name(), "from", url);
    const auto request = std::make_shared<GameWebService::Request>(url);
    request->expectsBinaryResponse = true;
    request->maxResponseSize = kMaxDownload;
    co_await web_->SendRequest(request);
    if (request->HasResponseError()) {
        problem_ = ProblemOf(*request);
        co_return;
    }
    const std::vector<uint8_t>& bytes = request->responseBytes;
    Logger::LogCh(kChannel, "Setting new config version, size:",
                  AddCommasToInt(static_cast<int64_t>(bytes.size())),
                  "bytes  (previous version:", handle.Version() + ")");
    try {
        Install(handle, bytes);
        Logger::LogCh(kChannel, "New game config version:", handle.Version());
    } catch (const Error& error) {
        problem_ = Nonsense(error);
    }
}

}  // namespace grindle
