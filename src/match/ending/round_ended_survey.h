#pragma once

#include "engine/ui/graphics/label.h"
#include "protostore/records/box.h"
#include "uikit/controls/button_symbol.h"
#include "uikit/sequences/ui_anim_sequence.h"

namespace grindle {

class AnalyticEventSignal;
class DeviceSettings;
struct SurveyQuestionTemplate;

// Asks who plays often what he thinks, one question after the other, and reports each answer. It
// ends with the last one.
class RoundEndedSurvey : public Component {
  public:
    Label* questionTxt = nullptr;
    ButtonSymbol* positiveAnswerBtn = nullptr;
    ButtonSymbol* negativeAnswerBtn = nullptr;
    UIAnimSequence* introAni = nullptr;
    UIAnimSequence* outroAni = nullptr;

    void Inject(Container& scope) override;
    void OnWake() override;
    void OnStart() override { StartRoutine(Ask()); }

    static constexpr auto Fields() {
        using R = RoundEndedSurvey;
        return FieldsOf<&R::questionTxt, &R::positiveAnswerBtn, &R::negativeAnswerBtn, &R::introAni,
                        &R::outroAni>();
    }

  private:
    enum class AnswerType { POSITIVE, NEGATIVE };
    Routine Ask();
    void Report(const SurveyQuestionTemplate& question) const;
    void Answer(AnswerType answer);
    void OnPositiveClicked(ButtonSymbol&) { Answer(AnswerType::POSITIVE); }
    void OnNegativeClicked(ButtonSymbol&) { Answer(AnswerType::NEGATIVE); }

    const List<Box<SurveyQuestionTemplate>>* questions_ = nullptr;  // null without any
    AnalyticEventSignal* events_ = nullptr;
    DeviceSettings* device_ = nullptr;
    bool waiting_ = false;  // whether it waits for the answer
    AnswerType lastAnswer_ = AnswerType::POSITIVE;
};

}  // namespace grindle
