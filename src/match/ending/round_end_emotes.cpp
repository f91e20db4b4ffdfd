/*
 * Runs the exchange of emotes after a match. The user's buttons send through SendEmoteSignal
 * behind a shared cooldown, while each bot runs a routine that raises its emotes directly on the
 * world's EndGameEmoteReceived signal. OnEmoteReceived listens to that signal and adds a line for
 * each emote, dropping the oldest when there are too many. The listener is added in OnStart before
 * the bots' routines begin, and is removed in OnDestroy.
 */
#include "match/ending/round_end_emotes.h"

#include <algorithm>

#include "app/assets/game_asset_loader.h"
#include "app/config/game_config_handle.h"
#include "config/gameplay/bots.h"
#include "config/gameplay/emotes.h"
#include "config/root/game_config.h"
#include "config/root/game_config_cache.h"
#include "engine/frame/engine.h"
#include "engine/ui/text/text_layout.h"
#include "foundation/random/qz_random.h"
#include "match/hud/emotes/emotes_in_order.h"
#include "match/runtime/match_signals.h"
#include "scenekit/objects/sceno_object_utils.h"
#include "simulation/bots/level_ai_manager.h"
#include "simulation/core/world.h"
#include "simulation/core/world_setup.h"
#include "simulation/io/world_io.h"
#include "simulation/level/level_scores.h"
#include "simulation/players/world_player.h"
#include "simulation/players/world_players.h"

namespace grindle {

void RoundEndEmotes::Inject(Container& scope) {
    scope.Get(world_, gameConfig_, assets_, cooldown_, sendEmote_);
}

void RoundEndEmotes::OnStart() {
    // The prototypes are hidden because they only serve as patterns; each copy made from them is
    // switched on by itself.
    HideIfParented(emoteItemPrototype);
    HideIfParented(emoteLinePrototype);
    world_->IO->EndGameEmoteReceived.Add(Bind<&RoundEndEmotes::OnEmoteReceived>(this));
    AddButtons();
    const auto* bots = world_->FindComponent<LevelAiManager>();
    if (!bots) return;
    for (const auto& bot : bots->EachAiPlayers()) {
        StartRoutine(SendFakeEmotes(bot.Player, bot.Template));
    }
}

void RoundEndEmotes::OnDestroy() {
    // world_ is still null if the component goes before it was injected.
    if (world_)
        world_->IO->EndGameEmoteReceived.Remove(Bind<&RoundEndEmotes::OnEmoteReceived>(this));
}

// --- The user's emotes

void RoundEndEmotes::AddButtons() {
    // Team 0 means the user did not play, so he sees the others' emotes but gets no buttons.
    if (!emotesContainer || !emoteItemPrototype || world_->Players->UserTeam() == 0) return;
    const auto emotes = EmotesInOrder(
        gameConfig_->Data(), [](const EmoteTemplate& emote) { return emote.showInEndScreen; });
    for (const EmoteTemplate* emote : emotes) {
        auto* button = assets_->InstantiateInjected(emoteItemPrototype, emotesContainer);
        button->Object().SetActive(true);
        button->Populate(*emote);
        button->Released.Add(Bind<&RoundEndEmotes::OnReleased>(this));
    }
}

void RoundEndEmotes::OnReleased(EmoteSelectionItem& button, const PointerEvent&) {
    constexpr float kWait = 0.5f;
    // The cooldown is tested before it is started, so a release during the half second is dropped
    // and does not prolong the wait.
    if (cooldown_->TimeLeft() > 0 || !button.Emote()) return;
    cooldown_->Start(kWait);
    sendEmote_->Dispatch(*button.Emote());
}

// --- Everybody's emotes

void RoundEndEmotes::OnEmoteReceived(WorldPlayer& player, const EmoteTemplate& emote) {
    constexpr size_t kMostLines = 30;
    if (!emotesLinesContainer || !emoteLinePrototype) return;
    const TextsSymbol* line =
        assets_->InstantiateInjected(emoteLinePrototype, emotesLinesContainer);
    line->Object().SetActive(true);
    // The name is escaped since the label would read markup in it.
    line->SetText(EscapeMarkup(player.Name()) + ":");
    if (auto* item = line->Object().Get<EmoteItem>()) item->Populate(emote);
    lines_.emplace_back(&line->Object());
    // The 31st line removes the first. The reference is weak, so a line that was destroyed
    // elsewhere is just taken off the queue.
    if (lines_.size() <= kMostLines) return;
    if (lines_.front()) lines_.front()->Destroy();
    lines_.pop_front();
}

// Random numbers come from the bot's own, so that everybody sees him do the same.
Routine RoundEndEmotes::SendFakeEmotes(WorldPlayer* bot, const AiTemplate* mind) {
    const auto& game = gameConfig_->Data();
    // Falls back from the bot's own template to the one called "default", then to the first in the
    // config; without any, the bot stays silent.
    if (!mind) mind = game.GetAIById("default");
    if (!mind && !game.aIs.empty()) mind = game.aIs[0].Get();
    if (!mind) co_return;
    // The seed joins the bot's id with the match's seed, so bots differ from each other. The sum
    // is unsigned because it may wrap, which would be undefined for int. The order of the draws
    // below is part of the result: one more or one less changes all that follow.
    QZRandom random(static_cast<int>(static_cast<uint32_t>(bot->Uid()) +
                                     static_cast<uint32_t>(world_->Setup.InitialSeed())));
    const bool hasWon = world_->Scores->GetWinningTeam() == bot->Team;
    const auto& emotes =
        hasWon ? gameConfig_->Cache().WonGameEmotes : gameConfig_->Cache().LostGameEmotes;
    const int chance = hasWon ? mind->wonEmoteChance2dp : mind->lostEmoteChance2dp;
    co_await RealSeconds{static_cast<double>(random.Range(3, 6))};
    // Each round lowers the chance by 0.25, and each emote by 5 more. With a chance of 40 and an
    // emote in the first round, bias is -5.25 in the second, cut to -5, so a draw below 35 is
    // needed. Once the sum reaches 0 the bot says nothing more, though the routine keeps waiting.
    for (float bias = 0;; bias -= 0.25f) {
        co_await RealSeconds{random.Range(100, 200) / 100.0};
        const int count = static_cast<int>(emotes.size());
        if (count == 0 || random.Range(0, 100) >= chance + static_cast<int>(bias)) continue;
        const auto chosen = static_cast<size_t>(random.Range(0, count));
        world_->IO->EndGameEmoteReceived.Dispatch(*bot, *emotes[chosen]);
        bias -= 5;
    }
}

}  // namespace grindle
