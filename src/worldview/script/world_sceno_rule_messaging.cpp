/*
 * Notes the rule messages that the match raises and, on the next update, turns them into text,
 * sounds and voice lines. OnMessage stores each message with the words for the user's team and the
 * team it is about; OnUpdate empties the notes and passes them to Show and Speak. Both TakeBack
 * and Show work on shown_, the text last put up, to remove or refill it. CountDown runs apart from
 * the messages, on the match's clock.
 */
#include "worldview/script/world_sceno_rule_messaging.h"

#include <algorithm>

#include "config/gameplay/entities.h"
#include "engine/container/container.h"
#include "engine/frame/engine.h"
#include "engine/render/colour_text.h"
#include "foundation/logging/logger.h"
#include "foundation/math/fixed_math.h"
#include "foundation/text/qz_lang.h"
#include "gameui/texts/full_text_ui.h"
#include "simulation/core/world.h"
#include "simulation/io/world_io.h"
#include "simulation/level/level_rule_messaging.h"
#include "simulation/level/level_rules.h"
#include "simulation/level/level_scores.h"
#include "simulation/level/nodes/flag_node.h"
#include "simulation/level/nodes/world_nodes.h"
#include "simulation/players/world_players.h"
#include "worldview/views/world_sceno_hooks.h"
#include "worldview/views/world_view.h"

namespace grindle {
namespace {

constexpr const char* kTouchDown = "Touch Down!";  // as the match says it

// Who leads may hear something else than the others. On a tie nobody leads.
LevelRuleMessage ForTeam(LevelRuleMessage message, int team, int winner) {
    // A team below 1 has no side, so it keeps the general words.
    if (team < 1) return message;
    const bool leads = team == winner;
    const std::string& text = leads ? message.winningTeamText : message.losingTeamText;
    const std::string& sound = leads ? message.winningTeamSound : message.losingTeamSound;
    // An empty team text leaves the general one in place: with "A" for all, "B" for the winners
    // and nothing for the losers, the leading team reads "B" and the other "A".
    if (!text.empty()) message.text = text;
    if (!sound.empty()) message.sound = sound;
    return message;
}

bool IsEmpty(const LevelRuleMessage& message) {
    return message.text.empty() && message.sound.empty() && message.voLine.empty() &&
           !message.commentatorClassIntro;
}

}  // namespace

void WorldScenoRuleMessaging::Inject(Container& scope) {
    scope.Get(world_, worldView_, hooks_, fullText_);
}

void WorldScenoRuleMessaging::OnInjected() {
    // In a world without this component no message arrives, but the countdown still runs.
    if (auto* messaging = world_->FindComponent<LevelRuleMessaging>()) {
        messaging->MessageTriggered.Add(Bind<&WorldScenoRuleMessaging::OnMessage>(this));
    }
}

// The HUD goes when the match ends; nothing old may stand over the result.
void WorldScenoRuleMessaging::OnDestroy() {
    TakeBack();
}

void WorldScenoRuleMessaging::TakeBack() {
    // The text goes back to its pool and is not destroyed. When shown_ has no target, nothing
    // happens.
    if (PooledScenoObject* last = shown_.Target()) PooledScenoObject::Release(&last->Object());
}

// Messages are no news to a player who only catches up with them.
void WorldScenoRuleMessaging::OnMessage(const LevelRuleMessage& message) {
    const WorldIO& frames = *world_->IO;
    if (!frames.CaughtUpToLive() || frames.FramesPaused() || !worldView_->Playing()) return;
    // The leading team and the flag's carrier are read now, as both may have changed by the time
    // OnUpdate shows the message.
    messages_.push_back(
        {ForTeam(message, world_->Players->UserTeam(), world_->Scores->GetWinningTeam()),
         TeamOf(message)});
}

// A flag that is brought home is counted down by the match, which does not say whose it is.
int WorldScenoRuleMessaging::TeamOf(const LevelRuleMessage& message) const {
    const auto* flag = world_->Nodes->FindNodeType<LvlPickupFlagSpawnNode>();
    const Entity* carrier = flag ? flag->CarryingEntity() : nullptr;
    // A text of one character counts as a step of the countdown: "3" is about the flag, "10" is
    // not and gives team 0.
    const bool isAboutFlag = message.text.size() == 1 || message.text == kTouchDown;
    return carrier && isAboutFlag && flag->DropAreaProgress() > 0 ? carrier->Team() : 0;
}

void WorldScenoRuleMessaging::OnUpdate() {
    const bool isLive = world_->IO->CaughtUpToLive() && !world_->HasEnded();
    // messages_ is emptied before the loop, so a message that arrives during it waits for the next
    // update. Notes are dropped, not kept, when the match is no longer live.
    for (const News& news : std::exchange(messages_, {})) {
        if (!isLive) continue;
        const LevelRuleMessage& message = news.message;
        // A message with nothing in it is the order to clear the last text; the steps below then
        // find nothing to do.
        if (IsEmpty(message)) TakeBack();
        if (!message.sound.empty()) GetEngine().audio.Post(message.sound);
        if (!message.text.empty()) Show(news);
        Speak(message);
    }
    // Also called when the match is not live, because the label must be hidden then.
    CountDown(isLive);
}

std::string WorldScenoRuleMessaging::WordsFor(const News& news) const {
    const bool isOurs = news.team == hooks_->UserOrSpectateTeam();
    const Replacements team{{"team", QZLang::Tran(isOurs ? "team-own" : "team-other")}};
    const std::string words = QZLang::Tran(news.message.text, team, news.message.text);
    // News for all gets no colour, as there is no team to take it from.
    if (news.team < 1) return words;
    return "<color=#" + GetHexFromColor(hooks_->GetTeamColor(news.team)) + ">" + words + "</color>";
}

// A message takes the place of the last one: both together could not be read.
void WorldScenoRuleMessaging::Show(const News& news) {
    // The field holds hundredths of a second: 250 gives 2.5. The cast comes before the division,
    // which would otherwise cut this to 2.
    const float seconds = static_cast<float>(news.message.textShowSeconds2dp) / 100;
    const std::string words = WordsFor(news);
    if (const PooledScenoObject* last = shown_.Target()) {
        last->Object().Get<FullTextOverlay>()->Populate(words, seconds);
    } else if (const FullTextOverlay* text = fullText_->Show(words, seconds)) {
        // The pooled object is kept, not the overlay, since that is what TakeBack releases.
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

// It stands apart from all other words, as the heroes wait below those, with their names.
void WorldScenoRuleMessaging::CountDown(bool isLive) {
    // Time runs below zero before the start: -2.6 is shown as 3. After the start the number is
    // held at 0.
    const int seconds = FixedMath::RoundToInt(-world_->Rules->TimeSinceStart());
    const int left = isLive ? std::max(0, seconds) : 0;
    // The label is touched only when the number changes. The first value, -1, equals no possible
    // number, so the first update sets the label, hiding it if nothing is left to count.
    if (!countdownTxt || std::exchange(countedDownTo_, left) == left) return;
    countdownTxt->Object().SetActive(left > 0);
    if (left == 0) return;
    countdownTxt->SetText(QZLang::Tran("hud-starts-in", {{"seconds", std::to_string(left)}}));
}

}  // namespace grindle
