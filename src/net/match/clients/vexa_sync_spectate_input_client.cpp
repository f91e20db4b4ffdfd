#include "net/match/clients/vexa_sync_spectate_input_client.h"

#include <utility>

#include "config/root/game_config.h"
#include "foundation/logging/logger.h"
#include "foundation/text/percent_encoding.h"
#include "net/match/contract/network_setup.h"
#include "net/match/services/services.h"
#include "protostore/json/game_web_service.h"

namespace grindle {
namespace {

constexpr const char* kExtension = ".bin";

std::shared_ptr<GameWebService::Request> RequestFile(std::string url) {
    auto request = std::make_shared<GameWebService::Request>(std::move(url));
    request->expectsBinaryResponse = true;
    return request;
}

}  // namespace

VexaSyncSpectateInputClient::DataFiles VexaSyncSpectateInputClient::DataFiles::From(
    const std::string& urlOfOne) {
    const size_t end = urlOfOne.ends_with(kExtension) ? urlOfOne.rfind('.') : 0;
    size_t begin = end;
    while (begin > 1 && urlOfOne[begin - 1] >= '0' && urlOfOne[begin - 1] <= '9') --begin;
    if (begin == end) throw Error("No number in the address of a data file: " + urlOfOne);
    return {urlOfOne.substr(0, begin), end - begin};
}

std::string VexaSyncSpectateInputClient::DataFiles::Url(int number) const {
    std::string text = std::to_string(number);
    if (text.size() < digits) text.insert(0, digits - text.size(), '0');
    return urlBeforeNumber + text + kExtension;
}

void VexaSyncSpectateInputClient::InitSync(InitCallback callback) {
    Stop();
    recording_ = std::make_unique<ByteLog>();
    initCallback_ = std::move(callback);
    download_ = app_.TaskletRunner().StartTasklet(Watch());
}

void VexaSyncSpectateInputClient::Answer(const SetupPtr& setup, InitFailure failure) {
    if (initCallback_) std::exchange(initCallback_, nullptr)(setup, 0, failure);
}

Routine VexaSyncSpectateInputClient::Watch() {
    const auto call = std::make_shared<GameWebService::Request>(
        app_.Services().gameUrl + "/replay/" + PercentEncode(UniqueRoomId()));
    co_await app_.WebService().SendRequest(call);
    constexpr int kNotFound = 404;
    if (call->errorIsFromService || call->responseCode == kNotFound) {  // there is no such match
        Answer(nullptr, InitFailure::MatchIsOver);
        co_return;
    }
    if (call->HasResponseError()) {
        Fail(call->responseError);
        co_return;
    }
    Box<ReplayMatchResponse> match;
    DataFiles files;
    SetupPtr setup;
    std::string problem;
    try {
        match = call->GetDeserializedResponse<ReplayMatchResponse>();
        files = DataFiles::From(match->url);
        setup = ReadNetworkSetup(match->levelSetup, app_);
    } catch (const OtherVersionError&) {
        Answer(nullptr, InitFailure::OtherVersion);
        co_return;
    } catch (const Error& error) {
        problem = error.what();
    }
    if (!setup) {
        Fail(problem);
        co_return;
    }
    Logger::Log("Replay loading status:", match->status);
    isLive_ = match->status != "finished";
    if (!isLive_) Answer(setup);
    co_await Preload(files, match->files);
    co_await Follow(files, match->files + 1, setup);
}

// Loads ten files at a time, because the service has other players too.
Routine VexaSyncSpectateInputClient::Preload(DataFiles files, int count) {
    constexpr int kAtOnce = 10;
    Logger::Log("Preloading", count, "files");
    std::vector<std::pair<std::shared_ptr<GameWebService::Request>, TaskletPtr>> calls;
    for (int number = 1; number <= count; ++number) {
        const auto call = RequestFile(files.Url(number));
        calls.emplace_back(call,
                           app_.TaskletRunner().StartTasklet(app_.WebService().SendRequest(call)));
        if (number % kAtOnce == 0) co_await RealSeconds{0.25};
    }
    for (int number = 1; number <= count; ++number) {
        auto& [call, task] = calls[static_cast<size_t>(number) - 1];
        if (!task->Finished()) co_await task;
        // Of so many answers one may be lost.
        constexpr double kLongestPause = 4;
        for (double pause = 1; call->HasResponseError() && pause <= kLongestPause; pause *= 2) {
            co_await RealSeconds{pause};
            call = RequestFile(files.Url(number));
            co_await app_.WebService().SendRequest(call);
        }
        if (call->HasResponseError()) {
            const std::string problem = call->responseError;
            Stop();
            Fail(problem);
            co_return;
        }
        recording_->Append(call->responseBytes);
    }
}

// Follows the match until it is stopped, for nobody tells which file is the last.
Routine VexaSyncSpectateInputClient::Follow(DataFiles files, int next, SetupPtr setup) {
    while (true) {
        const auto call = RequestFile(files.Url(next));
        co_await app_.WebService().SendRequest(call);
        if (!call->HasResponseError()) {
            recording_->Append(call->responseBytes);
            Logger::Log("Read file", next++, "total bytes:", recording_->Length());
            continue;
        }
        Answer(setup);
        co_await RealSeconds{1};
    }
}

void VexaSyncSpectateInputClient::Fail(const std::string& debugText) {
    if (initCallback_) {
        Logger::WarnCh("multiplayer", "There is nothing to watch:", debugText);
        return Answer(nullptr, InitFailure::NotReached);
    }
    app_.OnNetworkIncident({.code = ErrorCodes::MultiplayerComms,
                            .friendlyText = "Disconnected from server.",
                            .debugText = debugText});
}

void VexaSyncSpectateInputClient::StartFrameSync(IInputSyncReaderDelegate& reader, int, int) {
    reader_ = &reader;
}

void VexaSyncSpectateInputClient::Send(uint8_t code, std::vector<uint8_t>, bool) {
    Logger::Warn("Trying to send code", code, "in spectate mode.");
}
void VexaSyncSpectateInputClient::Queue(uint8_t code, std::vector<uint8_t>, bool) {
    Logger::Warn("Trying to queue code", code, "in spectate mode.");
}

void VexaSyncSpectateInputClient::StopFrames(std::vector<uint8_t>, int) {
    Stop();
    stopping_ = app_.TaskletRunner().StartTasklet(ReportStopped());
}

Routine VexaSyncSpectateInputClient::ReportStopped() {
    co_await NextFrame{};
    const Weak<IInputSyncReaderDelegate> reader = std::exchange(reader_, {});
    if (reader) reader->OnFramesStopped(-1);
}

void VexaSyncSpectateInputClient::Stop() {
    app_.TaskletRunner().StopTasklet(std::exchange(download_, nullptr));
    app_.TaskletRunner().StopTasklet(std::exchange(stopping_, nullptr));
}

}  // namespace grindle
