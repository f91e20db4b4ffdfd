/*
 * Asks the configured questions in turn. The routine Ask plays the intro, opens the gate for an
 * answer by setting waiting_, and sleeps until a button's click closes it through Answer. It then
 * reports the answer, plays the outro and goes on. After the last question it marks the survey as
 * answered on the device and destroys the object.
 */
#include "match/ending/round_ended_survey.h"

#include "analytics/analytic_event_signal.h"
#include "app/config/game_config_handle.h"
#include "app/settings/device_settings.h"
#include "config/meta/surveys.h"
#include "config/root/game_config.h"
#include "config/root/settings.h"
#include "engine/container/container.h"
#include "foundation/text/qz_lang.h"

namespace grindle {

void RoundEndedSurvey::Inject(Container& scope) {
    const auto& settings = scope.Get<GameConfigHandle>().Data().Settings;
    // Points into the config's data, which has to outlive the survey.
    if (settings && settings->survey) questions_ = &settings->survey->questions;
    // Both are optional here: without events nothing is reported, and without device settings
    // nothing is remembered.
    scope.Find(events_, device_);
}

void RoundEndedSurvey::OnWake() {
    using R = RoundEndedSurvey;
    if (positiveAnswerBtn) positiveAnswerBtn->Clicked.Add(Bind<&R::OnPositiveClicked>(this));
    if (negativeAnswerBtn) negativeAnswerBtn->Clicked.Add(Bind<&R::OnNegativeClicked>(this));
    for (UIAnimSequence* animation : {introAni, outroAni}) {
        if (animation) animation->ActivationStyle = ActivationStyles::None;
    }
}

// Clicks on a question that is still coming, or already going, count for nothing.
void RoundEndedSurvey::Answer(AnswerType answer) {
    // The exchange closes the gate with the first click, so a second one in the same frame cannot
    // change the answer.
    if (std::exchange(waiting_, false)) lastAnswer_ = answer;
}

Routine RoundEndedSurvey::Ask() {
    for (size_t i = 0; questions_ && i < questions_->size(); ++i) {
        const SurveyQuestionTemplate& question = *(*questions_)[i];
        if (questionTxt) {
            questionTxt->SetText(QZLang::Tran(question.questionText, question.questionText));
        }
        if (introAni) introAni->OnTriggerSequence();
        while (introAni && introAni->IsPlaying()) co_await NextFrame{};
        // Opened only after the intro has ended.
        waiting_ = true;
        while (waiting_) co_await NextFrame{};
        Report(question);
        if (outroAni) outroAni->OnTriggerSequence();
        while (outroAni && outroAni->IsPlaying()) co_await NextFrame{};
    }
    // Reached only when every question was answered; a survey that is broken off, or had no
    // questions, is not marked.
    if (device_ && questions_ && !questions_->empty()) {
        device_->SurveyAnswered.Set(true);
        device_->Save();
    }
    Object().Destroy();
}

void RoundEndedSurvey::Report(const SurveyQuestionTemplate& question) const {
    if (!events_) return;
    AnalyticEvent event(question.analyticsId);
    event.AddParam("attributes:app_funnel_page", lastAnswer_ == AnswerType::NEGATIVE
                                                     ? question.analyticsParamNegative
                                                     : question.analyticsParamPositive);
    events_->Dispatch(event);
}

}  // namespace grindle
