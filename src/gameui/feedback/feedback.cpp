#include "gameui/feedback/feedback.h"

#include "config/rules/links.h"
#include "config/rules/ui_measures.h"
#include "engine/services/device.h"
#include "foundation/logging/collector/logstash_logger.h"
#include "foundation/logging/log_collator.h"
#include "foundation/logging/wendle_logger.h"
#include "foundation/platform/clock.h"
#include "foundation/text/qz_lang.h"
#include "gameui/root/root_ui.h"
#include "meta/profile/session_string_replacer.h"
#include "uikit/controls/button_symbol.h"

namespace grindle {
namespace {

// An id in ticks since the beginning of the calendar: as good as unique, and it can be read as a
// time.
std::string NewFeedbackId() {
    constexpr int64_t kTicksBefore1970 = 621'355'968'000'000'000;
    return std::to_string(kTicksBefore1970 + SystemClock().UtcNow().time_since_epoch().count());
}

}  // namespace

void Feedback::Inject(Container& scope) {
    scope.Get(gameConfig_, ui_, device_, standardReplacer_);
    scope.Find(collector_);
}

bool Feedback::CanSendFeedback() const {
    return !FeedbackSettingsOf(gameConfig_->Data()).email.empty();
}

Routine Feedback::Submit() {
    Replacements texts = {
        {"feedbackId", NewFeedbackId()}, {"category", "Feedback Button"}, {"new-line", "\n"}};
    standardReplacer_->SetStandardReplacers(texts);
    if (collector_) {
        const std::vector<ConsoleLog> logs = WendleLogger::Instance()->GetLogs();
        collector_->SendWithStandardFields(
            LogCollator::Collate(QZLang::ReplaceString(LogstashMessage, texts), logs, "Comms"),
            LogFields(texts.begin(), texts.end()));
    }
    const QZUITransitionLockPtr cover = ui_->Transitions().Show();
    co_await Seconds{1};
    cover->Release();
    const auto& settings = FeedbackSettingsOf(gameConfig_->Data());
    device_->OpenLink(FeedbackMail(settings, QZLang::ReplaceString(settings.subject, texts),
                                   QZLang::ReplaceString(settings.body, texts)));
    // The address is shown, too: nobody knows whether a program for mails has come up.
    if (auto* button = Object().Get<ButtonSymbol>()) button->SetText(settings.email);
}

}  // namespace grindle
