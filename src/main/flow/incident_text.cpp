#include "main/flow/incident_text.h"

#include "app/errors/error_handling.h"
#include "app/errors/error_texts.h"
#include "foundation/platform/developer_run.h"
#include "foundation/text/qz_lang.h"

namespace grindle {
namespace {

struct Words {
    std::string text;
    std::string codePrefix;
};

Words FindWords(const ErrorIncident& incident) {
    if (!incident.FriendlyMessage.empty()) return {incident.FriendlyMessage, ""};
    const std::string code = std::to_string(incident.ErrorCode);
    const std::string own = QZLang::Tran("error-" + code, Replacements{{"code", code}}, "");
    if (!own.empty()) return {own, ""};
    if (IsAppIntegrityError(incident.DebugMessage)) {
        return {QZLang::Tran("error-dialog-integritymessage",
                             "Something went wrong...\nPlease contact support if you continue to "
                             "have this issue."),
                "A"};
    }
    if (IsWriteError(incident.DebugMessage)) {
        return {QZLang::Tran("error-dialog-storagemessage",
                             "Something went wrong...\nPlease make sure you have enough free space "
                             "on your device."),
                "S"};
    }
    return {QZLang::Tran("error-dialog-message", "Something went wrong..."), ""};
}

}  // namespace

std::string DescribeIncident(const ErrorIncident& incident) {
    Words words = FindWords(incident);
    const int code = incident.ErrorCode;
    if (code != ErrorCodes::NotError && code != ErrorCodes::UserMessage) {
        words.text += "\n#" + words.codePrefix + std::to_string(code);
    }
    if (IsDeveloperRun() && !incident.DebugMessage.empty()) {
        words.text += "\n" + incident.DebugMessage;
    }
    return words.text;
}

}  // namespace grindle
