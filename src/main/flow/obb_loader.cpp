/*
 * Fetches a large content file over HTTP, saves it in the data folder and then starts an Android
 * activity that restarts the game. Inject settles the target path, NeedsToLoadObb compares it with
 * the disk, and Load runs download, saving and restart as one routine. Load does not ask again
 * whether the file is needed, so NeedsToLoadObb comes first. The outcome travels through
 * errorMessage_: text means failure, and empty after Load means that the file is saved.
 */
#include "main/flow/obb_loader.h"

#include "app/constants/app_config.h"
#include "app/native/native_bridge.h"
#include "engine/container/container.h"
#include "foundation/files/write_file_safely.h"
#include "foundation/http/http_client.h"
#include "foundation/logging/logger.h"
#include "foundation/platform/app_version.h"
#include "foundation/text/qz_lang.h"
#include "gameui/root/root_ui.h"
#include "main/flow/data_folder.h"

namespace grindle {
namespace {

// 512 MiB, or 536,870,912 bytes, as the upper limit for the reply.
constexpr size_t kMaxSize = size_t{512} << 20;

// The file's name as stores call it: "main.1514.com.quenzel.grindle.obb", by the build that it
// belongs to.
std::string FileName() {
    // A version "1.2.1514" gives "1514". Without a dot, rfind returns npos, and adding 1 wraps to
    // 0, so the whole version is used.
    const std::string version = kAppVersion;
    return "main." + version.substr(version.rfind('.') + 1) + "." + AppConfig::APP_BUNDLE_ID +
           ".obb";
}

}  // namespace

void ObbLoader::Inject(Container& app) {
    deployment_ = &app.Get<const AppConfig>();
    app.Get(bridge_, ui_);
    const std::filesystem::path& folder = app.Get<const DataFolder>().path;
    // Without a folder the path stays empty, and NeedsToLoadObb then answers no.
    if (!folder.empty()) file_ = folder / FileName();
}

bool ObbLoader::NeedsToLoadObb() const {
    return !deployment_->OBB_PATH.empty() && !file_.empty() && !std::filesystem::exists(file_);
}

Routine ObbLoader::Load() {
    errorMessage_.clear();
    const QZUITransitionLockPtr cover = ui_->Transitions().Show();
    Logger::Info("Starting obb download from", deployment_->OBB_PATH);
    const std::unique_ptr<HttpClient> http = MakeHttpClient();
    const auto exchange = http->Send({.url = deployment_->OBB_PATH, .maxReplySize = kMaxSize});
    while (!exchange->Finished()) {
        ShowProgress(exchange->Progress());
        co_await RealSeconds{0.2};
    }
    ui_->Transitions().SetText(QZLang::Tran("start-installing"));
    // Lets a frame pass with the new text before Install, which writes the file without yielding.
    co_await NextFrame{};
    Install(*exchange);
    if (errorMessage_.empty()) RestartGameAfterOBBDownload();
}

void ObbLoader::ShowProgress(float progress) const {
    char percent[16];
    std::snprintf(percent, sizeof percent, "%.1f %%", static_cast<double>(progress) * 100);
    const Replacements replacements{{"progress", percent}};
    ui_->Transitions().SetText(QZLang::Tran("start-downloading", replacements));
    ui_->Transitions().SetProgress(progress);
}

// An expansion file counts as there only when it is whole.
void ObbLoader::Install(const HttpExchange& exchange) {
    constexpr int64_t kOk = 200;
    const HttpReply& reply = exchange.Reply();
    // A server's error page arrives without a transport error, so the status counts as well.
    // Saved, it would pass for the content at the next start, since NeedsToLoadObb checks only
    // that the file exists.
    if (!reply.error.empty() || reply.status != kOk || reply.body.empty()) {
        Logger::Warn("The expansion file did not arrive:", reply.status, reply.error);
        errorMessage_ = QZLang::Tran("start-download-failed");
        return;
    }
    try {
        WriteFileSafely(file_, reply.body);
    } catch (const FileError& error) {
        Logger::Warn("The expansion file could not be saved:", error);
        errorMessage_ = QZLang::Tran("error-dialog-storagemessage");
    }
}

// A phone has to start the program anew to see the file. Here the start goes on.
void ObbLoader::RestartGameAfterOBBDownload() const {
    constexpr int32_t kNoAnimation = 0x10000;
    bridge_->Call({"com.quenzel.sceno3d.obb_downloader.ObbDownloaderGameRestarterActivity",
                   "startActivity",
                   {kNoAnimation}});
}

}  // namespace grindle
