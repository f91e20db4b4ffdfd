/*
 * Carries rule messages from the frames of the match to the HUD and the speakers. OnMessage
 * filters them, picks the words for the user's team and queues them; OnUpdate empties the queue
 * and turns each into sound, text and speech, then shows the countdown. The overlay on screen is
 * remembered in shown_, so that a later message can refill it and TakeBack can release it.
 */
#include "match/script/world_sceno_rule_messaging.h"

#include "config/gameplay/entities.h"
#include "engine/container/container.h"
#include "engine/frame/engine.h"
#include "foundation/logging/logger.h"
#include "foundation/math/fixed_math.h"
#include "foundation/text/qz_lang.h"
#include "gameui/texts/full_text_ui.h"
#include "match/views/world_view.h"
#include "simulation/core/world.h"
#include "simulation/io/world_io.h"
#include "simulation/level/level_rule_messaging.h"
#include "simulation/level/level_rules.h"
#include "simulation/level/level_scores.h"
#include "simulation/players/world_players.h"

namespace grindle {
namespace {

// Who leads may hear something else than the others. On a tie nobody leads.
LevelRuleMessage ForTeam(LevelRuleMessage message, int team, int winner) {
    // Below 1 there is no side to pick words for. Otherwise, with team 2 and winner 1, the losing
    // text and sound replace the general ones, each only if it is filled in.
    if (team < 1) return message;
    const bool leads = team == winner;
    const std::string& text = leads ? message.winningTeamText : message.losingTeamText;
    const std::string& sound = leads ? message.winningTeamSound : message.losingTeamSound;
    if (!text.empty()) message.text = text;
    if (!sound.empty()) message.sound = sound;
    return message;
}

// Such a message is an order to clear the screen: OnUpdate answers it with TakeBack.
bool IsEmpty(const LevelRuleMessage& message) {
    return message.text.empty() && message.sound.empty() && message.voLine.empty() &&
           !message.commentatorClassIntro;
}

}  // namespace

void WorldScenoRuleMessaging::Inject(Container& scope) {
    scope.Get(world_, worldView_, fullText_);
}

void WorldScenoRuleMessaging::OnInjected() {
    if (auto* messaging = world_->FindComponent<LevelRuleMessaging>()) {
        messaging->MessageTriggered.Add(Bind<&WorldScenoRuleMessaging::OnMessage>(this));
    }
}

// The HUD goes when the match ends; nothing old may stand over the result.
void WorldScenoRuleMessaging::OnDestroy() {
    TakeBack();
}

void WorldScenoRuleMessaging::TakeBack() {
    if (PooledScenoObject* last = shown_.Target()) PooledScenoObject::Release(&last->Object());
}

// What is only caught up with is no news.
void WorldScenoRuleMessaging::OnMessage(const LevelRuleMessage& message) {
    const WorldIO& frames = *world_->IO;
    if (!frames.CaughtUpToLive() || frames.FramesPaused() || !worldView_->Playing()) return;
    // Team and leader are looked up now and not in OnUpdate, so the words fit the score at the
    // moment of the message.
    messages_.push_back(
        ForTeam(message, world_->Players->UserTeam(), world_->Scores->GetWinningTeam()));
}

void WorldScenoRuleMessaging::OnUpdate() {
    const bool isLive = world_->IO->CaughtUpToLive() && !world_->HasEnded();
    // The queue is emptied before the loop: a message that arrives meanwhile waits for the next
    // update and cannot disturb the iteration. Outside live play the old ones are dropped, not
    // kept.
    for (const LevelRuleMessage& message : std::exchange(messages_, {})) {
        if (!isLive) continue;
        if (IsEmpty(message)) TakeBack();
        if (!message.sound.empty()) GetEngine().audio.Post(message.sound);
        if (!message.text.empty()) Show(message);
        Speak(message);
    }
    if (isLive) CountDown();
}

// In the place of the last one: both together could not be read.
void WorldScenoRuleMessaging::Show(const LevelRuleMessage& message) {
    // Hundredths of a second: 250 becomes 2.5.
    const float seconds = static_cast<float>(message.textShowSeconds2dp) / 100;
    if (const PooledScenoObject* last = shown_.Target()) {
        last->Object().Get<FullTextOverlay>()->Populate(message.text, seconds);
    } else if (const FullTextOverlay* text = fullText_->Show(message.text, seconds)) {
        shown_ = text->Object().Get<PooledScenoObject>();
    }
}

void WorldScenoRuleMessaging::Speak(const LevelRuleMessage& message) const {
    const Entity* hero = world_->Players->UserEntity();
    const EntityView* view = worldView_->Get(hero);
    // The voices are posted on the object of this view, so without one nothing is said.
    if (!view) return;
    Audio& audio = GetEngine().audio;
    if (!message.voSpeaker.empty() && !message.voLine.empty()) {
        Logger::Log("Voice line", message.voLine);
        audio.PostSwitch(message.voSpeaker, message.voLine, &view->Object());
    }
    if (message.commentatorClassIntro && hero->CharacterTemplate) {
        audio.PostSwitch("vo-announcer", hero->CharacterTemplate->commentatorClassIntroLine,
                         &view->Object());
    }
}

void WorldScenoRuleMessaging::CountDown() {
    constexpr float kShown = 0.8f;
    // Before the start the time is negative: -2.7 gives 2.7, rounded to 3.
    const int left = FixedMath::RoundToInt(-world_->Rules->TimeSinceStart());
    // Updates come far more often than the number changes. The first 3 is stored and shown,
    // further ones find it stored and return, then 2 goes through. From 0 on, nothing is stored or
    // shown.
    if (left <= 0 || std::exchange(countedDownTo_, left) == left) return;
    const Replacements replacements{{"seconds", std::to_string(left)}};
    fullText_->ShowSmall(QZLang::Tran("hud-starts-in", replacements), kShown);
}

}  // namespace grindle
