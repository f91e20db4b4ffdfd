/*
 * Reports how a match went and how the device and the connection coped. OnInjected hooks the
 * handlers to the world's events; during play they store the newest latency and traffic figures
 * and pass the user's deeds on as events. When the match ends, or this component is destroyed, the
 * performance recording is closed and given the stored figures. The battle id, fixed at the start,
 * ties the events built here together. The overlay's text is a separate path, which works without
 * a player to report on.
 */
#include "match/runtime/world_sceno_analytics.h"

#include "analytics/analytic_event_signal.h"
#include "analytics/performance/game_performance_analytics.h"
#include "analytics/performance/performance_report.h"
#include "analytics/session/analytic_player.h"
#include "config/gameplay/entities.h"
#include "config/gameplay/levels.h"
#include "config/meta/cards.h"
#include "engine/container/container.h"
#include "engine/frame/engine.h"
#include "match/runtime/match_signals.h"
#include "net/match/contract/input_sync_writer.h"
#include "net/match/contract/multiplayer_matchmaking.h"
#include "simulation/core/world.h"
#include "simulation/core/world_setup.h"
#include "simulation/io/world_io.h"
#include "simulation/level/level_round_end_stats.h"
#include "simulation/level/level_rules.h"
#include "simulation/level/level_scores.h"
#include "simulation/players/world_player.h"
#include "simulation/players/world_players.h"

namespace grindle {

void WorldScenoAnalytics::Inject(Container& scope) {
    scope.Get(world_, latencyIssue_, multiplayer_);
    // These may be missing. OnInjected needs the last three together before it sets up reporting,
    // while the overlay is checked on each update.
    scope.Find(overlay_, performance_, events_, player_);
}

// Where a developer tries out a level there is no player to report on.
void WorldScenoAnalytics::OnInjected() {
    if (world_->Setup.HasRecording()) return;
    battleId_ = ExtractGetBattleId(*multiplayer_, world_->Setup);
    // Hooked before the check below, because the latency signal and the overlay need it even where
    // nothing is reported.
    world_->IO->LatencyReport.Add(Bind<&WorldScenoAnalytics::OnLatencyReport>(this));
    if (!events_ || !player_ || !performance_) return;
    world_->IO->FrameEnded.Add(Bind<&WorldScenoAnalytics::OnWorldFrame>(this));
    world_->IO->UserChoseHero.Add(Bind<&WorldScenoAnalytics::OnUserChoseHero>(this));
    world_->Ended.Add(Bind<&WorldScenoAnalytics::OnWorldEnded>(this));
    // Besides passing events on, a handler that is set tells OnDestroy that reporting was begun.
    world_->Setup.AnalyticsHandler = [this](const std::string& name, const Parameters& parameters) {
        OnWorldAnalytics(name, parameters);
    };
    StartRoutine(RecordGamePlayPerformance());
}

void WorldScenoAnalytics::OnDestroy() {
    // Without a handler, reporting was never set up and performance_ may be null, which
    // EndRecording does not check. The handler is cleared because it holds a pointer to this
    // component.
    if (!world_ || !world_->Setup.AnalyticsHandler) return;
    world_->Setup.AnalyticsHandler = nullptr;
    EndRecording();
}

std::string WorldScenoAnalytics::ExtractGetBattleId(IMultiplayerMatchmaking& multiplayer,
                                                    const WorldSetup& setup) {
    // A room's own id is the best answer. Failing that, the prefix tells why there is none: for a
    // level "x" it is "offline-x" when played offline, "UNKNOWN-x" when online without an id, and
    // "ERROR-x" without a writer.
    const IInputSyncWriter* writer = multiplayer.FrameSync();
    if (!writer) return "ERROR-" + setup.Level.id;
    const std::string room = writer->UniqueRoomId();
    if (!room.empty()) return room;
    return (writer->OfflineMode() ? "offline-" : "UNKNOWN-") + setup.Level.id;
}

// --- How the device copes

// Only what is played counts, not the countdown.
Routine WorldScenoAnalytics::RecordGamePlayPerformance() const {
    // TimeSinceStart is below zero during the countdown, so the loop after this pause lasts until
    // it reaches zero.
    co_await Seconds{1};
    while (world_->Rules->TimeSinceStart() < FixedNumber()) co_await NextFrame{};
    performance_->StartRecording(world_->Setup.Level.id);
}

void WorldScenoAnalytics::EndRecording() const {
    performance_->EndRecording(
        [this](AnalyticEvent& event) { PopulateAdditionalAnalyticsData(event); });
}

void WorldScenoAnalytics::PopulateAdditionalAnalyticsData(AnalyticEvent& event) const {
    event.AddToAttribute("battle_id", battleId_)
        .AddToAttribute("user_multiplayer_mode", LogValue(player_->MultiplayerMode()).ToString())
        .AddToAttribute("aws_region", multiplayer_->RegionString());
    // Empty until a frame has ended with a writer present; the event then goes out without network
    // figures. Otherwise these are the last ones seen, even if the writer is gone by now.
    if (!traffic_) return;
    const NetworkStats& stats = *traffic_;
    event.AddToAttribute("network_sent", stats.totalBytesSent)
        .AddToAttribute("network_packets_sent", stats.packetsSent)
        .AddToAttribute("network_received", stats.totalBytesReceived)
        .AddToAttribute("network_packets_received", stats.packetsReceived);
    // Duplicates, resends and skips are left out when they are zero, so a missing attribute means
    // that there were none. The four figures above are sent even as zero.
    if (stats.numOfDupes > 0) {
        event.AddToAttribute("network_dupes", stats.numOfDupes)
            .AddToAttribute("network_total_dupe_size", stats.totalDupeSize);
    }
    if (stats.numOfResends > 0) event.AddToAttribute("network_resends", stats.numOfResends);
    if (stats.numOfPacketSkips > 0) event.AddToAttribute("network_skips", stats.numOfPacketSkips);
}

void WorldScenoAnalytics::OnLatencyReport(std::chrono::steady_clock::duration timeTaken) {
    constexpr float kIssue = 0.7f;
    latencyRoundTripSecs_ = std::chrono::duration<float>(timeTaken).count();
    // Sent for each slow report and not just for the first: 0.75 seconds sends it, 0.65 does not.
    if (latencyRoundTripSecs_ >= kIssue) latencyIssue_->Dispatch(latencyRoundTripSecs_);
    // Checked here, unlike in OnWorldFrame, since this handler is also hooked up where
    // performance_ is missing.
    if (performance_) performance_->RecordRtt(timeTaken);
}

void WorldScenoAnalytics::OnWorldFrame() {
    const IInputSyncWriter* writer = multiplayer_->FrameSync();
    if (!writer) return;
    // Copied on each frame, so that the figures are still there when the recording is closed.
    traffic_ = writer->GetStats();
    // A ping of zero or below is not recorded.
    if (writer->PingMs() > 0) performance_->RecordPing(writer->PingMs());
}

void WorldScenoAnalytics::OnUpdate() {
    if (!overlay_ || !overlay_->Showing) return;
    CharArray& text = latencyReport_;
    // The buffer is kept between updates; without this, each text would be appended to the last.
    text.Clear();
    if (const IInputSyncWriter* writer = multiplayer_->FrameSync()) {
        const NetworkStats stats = writer->GetStats();
        if (stats.numOfResends > 0) text.Write(" resends: ").WriteRaw(stats.numOfResends);
        if (stats.numOfDupes > 0) {
            text.Write(" dupes: ").WriteRaw(stats.numOfDupes);
            text.Write("x ").WriteRaw(stats.totalDupeSize).Write("b");
        }
        if (stats.numOfPacketSkips > 0) text.Write(" skipped: ").WriteRaw(stats.numOfPacketSkips);
        // Packets come first, then the bytes of all of them together: "12x 3400b" means 3400 bytes
        // in 12 packets, not 3400 for each.
        text.Write(" sent: ").WriteRaw(stats.packetsSent);
        text.Write("x ").WriteRaw(stats.totalBytesSent);
        text.Write("b received: ").WriteRaw(stats.packetsReceived);
        text.Write("x ").WriteRaw(stats.totalBytesReceived).Write("b");
        text.Write(" ping: ").WriteRaw(writer->PingMs());
    }
    // Zero until the first report has come. The value is in seconds and is shown in whole
    // milliseconds, so 0.25 becomes "250ms".
    if (latencyRoundTripSecs_ > 0) {
        text.Write(" controlRTT: ").WriteRaw(latencyRoundTripSecs_ * 1000, 0).Write("ms");
    }
    overlay_->QueuedCustomReport = text.View();
}

// --- What the player does

void WorldScenoAnalytics::OnUserChoseHero(const CharacterTO& hero) {
    // Choices that come up while the world is still catching up are not reported; the same holds
    // for the other events below.
    if (!world_->IO->CaughtUpToLive()) return;
    // A hero without a card, or whose card leads to no entity, has nothing to name in the event
    // and is passed over.
    const CharacterCardTemplate* weapon = hero.card ? hero.card->template_() : nullptr;
    if (!weapon || !weapon->entity()) return;
    // Only compared for the orientation: a screen narrower than it is high is portrait, and a
    // square one counts as landscape.
    const glm::ivec2 screen = GetEngine().stage.screen.size;
    events_->Dispatch(
        AnalyticEvent("pvp.hero_select")
            .AddToAttribute("battle_id", battleId_)
            .AddToAttribute("game_mode", world_->Setup.Level.id)
            .AddToAttribute("team_id", world_->Players->UserTeam())
            .AddToAttribute("hero", weapon->entity()->idLabel)
            .AddToAttribute("weapon", weapon->idLabel)
            .AddToAttribute("weapon_level", hero.card->level)
            .AddToAttribute("device_orientation", screen.x < screen.y ? "portrait" : "landscape"));
}

void WorldScenoAnalytics::OnWorldAnalytics(const std::string& name,
                                           const Parameters& parameters) const {
    if (!world_->IO->CaughtUpToLive()) return;
    AnalyticEvent event(name);
    for (const auto& [key, value] : parameters) event.AddParam(key, value);
    events_->Dispatch(event);
}

void WorldScenoAnalytics::OnWorldEnded() {
    // A match that ends before the world has caught up gets no summary, and its recording is left
    // for OnDestroy to close.
    if (!world_->IO->CaughtUpToLive()) return;
    EndRecording();
    SendSummary();
}

void WorldScenoAnalytics::SendSummary() const {
    const WorldPlayer* user = world_->Players->User();
    // Team 0 stands for no team, so somebody who merely watched sends no summary.
    if (!user || user->Team == 0) return;
    const int winner = world_->Scores->GetWinningTeam();
    // A draw gives 0, a win 1 and a defeat -1: for a user in team 2, winner 1 gives -1. The draw
    // is tested first, as 0 is no team's number.
    const int victory = winner == 0 ? 0 : winner == user->Team ? 1 : -1;
    // Writes a figure out as the text of a fixed-point number. Deaths are turned into a whole
    // number instead.
    const auto total = [&](PlayerStatKey key) { return user->Stats().Get(key).ToString(); };
    // May be null on a level without this component; the MVP flag is then false.
    const auto* ranks = world_->FindComponent<LevelRoundEndStats>();
    events_->Dispatch(
        AnalyticEvent("pvp.summary")
            .AddToAttribute("battle_id", battleId_)
            .AddToAttribute("victory_flag", victory)
            .AddToAttribute("team_id", user->Team)
            .AddToAttribute("total_score", world_->Scores->GetTeamScore(user->Team))
            .AddToAttribute("total_match_duration", world_->Rules->TimeSinceStart().ToString())
            .AddToAttribute("total_damage_output", total(PlayerStatKey::Damage))
            .AddToAttribute("total_damage_received", total(PlayerStatKey::DamageTaken))
            .AddToAttribute("total_kills", total(PlayerStatKey::KillingBlows))
            .AddToAttribute("total_heal", total(PlayerStatKey::Heals))
            .AddToAttribute("total_heal_assist", total(PlayerStatKey::HealAssist))
            .AddToAttribute("total_kills_assist", total(PlayerStatKey::KillDamageAssist))
            .AddToAttribute("total_deaths",
                            std::to_string(user->Stats().Get(PlayerStatKey::Deaths).IntValue()))
            .AddToAttribute("mvp_flag", ranks && ranks->MvpPlayer == user));
}

}  // namespace grindle
