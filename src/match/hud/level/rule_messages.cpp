/*
 * Brings the messages of the level's rules and the countdown to the start onto the screen.
 * OnMessage only queues; OnUpdate empties the queue, posts the sounds and hands the texts to Show.
 * Show remembers its overlay in shown_, so that the next text can go into it and OnDestroy can
 * release it.
 */
#include "match/hud/level/rule_messages.h"

#include "engine/container/container.h"
#include "engine/frame/engine.h"
#include "foundation/math/fixed_math.h"
#include "foundation/text/qz_lang.h"
#include "gameui/texts/full_text_ui.h"
#include "simulation/core/world.h"
#include "simulation/io/world_io.h"
#include "simulation/level/level_rule_messaging.h"
#include "simulation/level/level_rules.h"

namespace grindle {

void RuleMessages::Inject(Container& scope) {
    scope.Get(world_, fullText_);
}

void RuleMessages::OnInjected() {
    if (auto* messaging = world_->FindComponent<LevelRuleMessaging>()) {
        messaging->MessageTriggered.Add(Bind<&RuleMessages::OnMessage>(this));
    }
}

// The HUD goes when the match ends; nothing old may stand over the result.
void RuleMessages::OnDestroy() {
    if (PooledScenoObject* last = shown_.Target()) PooledScenoObject::Release(&last->Object());
}

// What is only caught up with is no news.
void RuleMessages::OnMessage(const LevelRuleMessage& message) {
    const WorldIO& frames = *world_->IO;
    if (frames.CaughtUpToLive() && !frames.FramesPaused()) messages_.push_back(message);
}

void RuleMessages::OnUpdate() {
    const bool isLive = world_->IO->CaughtUpToLive() && !world_->HasEnded();
    // The queue is emptied even when the match is not live: what was waiting is dropped and does
    // not turn up later.
    for (const LevelRuleMessage& message : std::exchange(messages_, {})) {
        if (!isLive) continue;
        if (!message.sound.empty()) GetEngine().audio.Post(message.sound);
        if (!message.text.empty()) Show(message);
    }
    if (isLive) CountDown();
}

// In the place of the last one: both together could not be read.
void RuleMessages::Show(const LevelRuleMessage& message) {
    // The time comes in hundredths of a second: 250 gives 2.5.
    const float seconds = static_cast<float>(message.textShowSeconds2dp) / 100;
    if (const PooledScenoObject* last = shown_.Target()) {
        last->Object().Get<FullTextOverlay>()->Populate(message.text, seconds);
    } else if (const FullTextOverlay* text = fullText_->Show(message.text, seconds)) {
        shown_ = text->Object().Get<PooledScenoObject>();
    }
}

void RuleMessages::CountDown() {
    constexpr float kShown = 0.8f;
    const int left = FixedMath::RoundToInt(-world_->Rules->TimeSinceStart());
    // This runs in each live update, so a number is shown only when it differs from the last one:
    // 3.4 and 2.6 both round to 3 and give one text. At 0.4 the result is 0 and nothing is shown.
    if (left <= 0 || std::exchange(countedDownTo_, left) == left) return;
    const Replacements replacements{{"seconds", std::to_string(left)}};
    fullText_->ShowSmall(QZLang::Tran("hud-starts-in", replacements), kShown);
}

}  // namespace grindle
