/*
 * Keeps the player's standing in the arenas: his trophy division, the last arena he unlocked, and
 * for each family of arenas a chest that is filled by match points and then opens with time.
 * FindProgress is the way to a chest's record and mends it as it goes. A chest passes from filling
 * to opening in EnsureArenaProgressValid, and from opening to its rewards in EndArenaChestOpen,
 * after waiting or paying. Changes of trophies arrive as an event and move the division, which has
 * a say in the chests that follow.
 */
#include "meta/arenas/player_arenas.h"

#include <algorithm>

#include "config/gameplay/levels.h"
#include "config/meta/gacha.h"
#include "config/meta/levelling.h"
#include "config/root/settings.h"
#include "config/rules/arenas.h"
#include "config/transfer/profile_inventory.h"
#include "foundation/text/qz_lang.h"
#include "meta/economy/gacha_boxes_system.h"
#include "meta/economy/player_monies.h"
#include "meta/economy/rewarding_steps.h"
#include "meta/economy/rewards_system.h"
#include "meta/match/match_report.h"
#include "meta/profile/player_local_notifications.h"
#include "meta/profile/player_played_levels.h"
#include "meta/profile/player_profile.h"
#include "simulation/core/game_world_utils.h"

namespace grindle {
namespace {

// A start time alone is not enough: a chest whose template cannot be found is not opening until it
// has been replaced.
bool IsOpening(const PlayerArenaProgressTO& progress) {
    return progress.chestStartOpenTimeMsecs > 0 && progress.chestTemplate();
}

}  // namespace

void PlayerArenas::Inject(Container&) {
    moniesChanged_ =
        Connection(Profile().Monies.Changed, Bind<&PlayerArenas::OnCurrencyChanged>(this));
    notices_ = Connection(Profile().LocalNotifications.PopulateNotifications,
                          Bind<&PlayerArenas::OnPopulateNotifications>(this));
}

void PlayerArenas::CorrectTimes(const ClockStep& step) {
    if (Read().progresses.empty()) return;
    for (auto& progress : Data().progresses) {
        progress->chestStartOpenTimeMsecs = step.Correct(progress->chestStartOpenTimeMsecs);
    }
}

const TrophyDivision* PlayerArenas::TrophiesDivision() {
    // The stored division wins over the trophies, so he may stand in a higher one than they would
    // give. They decide only when none is found in the record.
    if (const TrophyDivision* stored = Read().division()) return stored;
    const auto* reached =
        Profile().ConfigCache().GetTrophyDivisionByTrophies(Profile().Monies.Trophies());
    if (reached) Data().SetDivision(reached);
    return reached;
}

int PlayerArenas::KeptTrophies() {
    const TrophyDivision* division = TrophiesDivision();
    // With 95 trophies in a division that begins at 100 the result is 100; with 120 it is 0, as
    // nothing needs to be kept for him.
    const bool keepsIt = division && division->minTrophies > Profile().Monies.Trophies();
    return keepsIt ? division->minTrophies : 0;
}

bool PlayerArenas::HasReached(const TrophyDivision* division) {
    const TrophyDivision* reached = TrophiesDivision();
    // No division to reach counts as reached, and so does every division while the player has none
    // himself.
    return !division || !reached || division->minTrophies <= reached->minTrophies;
}

void PlayerArenas::OnCurrencyChanged(const CurrencyTemplate& currency, int newValue, int) {
    const CurrencyTemplate* trophies = Profile().Monies.TrophiesCurrency();
    if (!trophies || currency.id != trophies->id) return;
    SetDivision(GetNextDivision(Profile().ConfigCache(), TrophiesDivision(), newValue));
}

void PlayerArenas::SetDivision(const TrophyDivision* division) {
    // A null leaves the stored division alone, and the same one again sends no event.
    if (!division || division->id == Read().division_id) return;
    Data().SetDivision(division);
    DivisionChanged.Dispatch();
}

const ArenaTemplate* PlayerArenas::LastUnlockedArena() {
    if (const ArenaTemplate* stored = Read().lastArena()) return stored;
    const auto& arenas = Profile().ConfigCache().SortedArenas;
    if (arenas.empty()) return nullptr;
    // The game may have lost the player's last arena for a while. Then it is the last of the
    // others.
    const auto last = std::ranges::find_if(arenas.rbegin(), arenas.rend(), [&](const auto* arena) {
        return std::ranges::any_of(Read().progresses, [&](const auto& progress) {
            return progress->childArena_id == arena->id;
        });
    });
    if (last != arenas.rend()) return *last;
    // The first arena is stored only when no id was there. An id that cannot be found now is kept,
    // so that it counts again once the arena is back.
    if (Read().lastArena_id.empty()) Data().SetLastArena(arenas.front());
    return arenas.front();
}

const ArenaTemplate* PlayerArenas::GetNextArenaToUnlock() {
    const auto& arenas = Profile().ConfigCache().SortedArenas;
    const auto last = std::ranges::find(arenas, LastUnlockedArena());
    // The test for the end comes first, because an arena that is not in the list has no successor
    // to step to.
    return last == arenas.end() || last + 1 == arenas.end() ? nullptr : *(last + 1);
}

std::shared_ptr<RewardingGroup> PlayerArenas::UnlockArena(const ArenaTemplate& arena) {
    // Has to be asked before the last arena is set. FindProgress makes a record for the last
    // unlocked arena, so in the other order every arena would look unlocked already and give no
    // rewards.
    if (FindProgress(arena)) return nullptr;
    // Unlocking an arena that lies below the last one does not move him back.
    if (arena.ordering >= LastUnlockedArena()->ordering) Data().SetLastArena(&arena);
    const PlayerArenaProgressTO& progress = CreateAndAddProgress(arena);
    auto rewards = std::make_shared<RewardingGroup>(Profile());
    rewards->SetCategoryNameNewSteps(
        QZLang::Tran("arena-unlocked", {{"arena", arena.name}}, "[arena] UNLOCKED!"));
    Profile().AnalyticalEvent.Dispatch(
        AnalyticEvent::CreateCollect(progress.arena_id, "unlockArena"));
    for (const auto& reward : arena.unlockRewards) {
        RewardsSystem::ClaimRewards(reward.Get(), nullptr, *rewards);
    }
    rewards->Finish(arena.id);
    return rewards;
}

const ArenaSequencer& PlayerArenas::Sequencer() {
    const GameConfigCache* cache = &Profile().ConfigCache();
    // The sequencer is built from the config, so it is made anew when the config cache is another
    // object. The exchange remembers the new one in the same step.
    if (std::exchange(sequencedFor_, cache) != cache) sequencer_.emplace(Profile().Config());
    return *sequencer_;
}

// The level that is played now: by the date, so that all who look for a match at one time look for
// the same. Nobody begins where there are no trophies to win.
const LevelTemplate* PlayerArenas::GetLevelNow(const ArenaTemplate& arena) {
    const LevelTemplate* level = Sequencer().GetLevel(arena, DateTimeToUnixMs(Profile().Date()));
    const auto pays = [](const LevelTemplate* each) {
        const LevelSettingsTemplate* settings = each->levelSettings();
        // A level without settings is taken to award trophies.
        return !settings || settings->awardTrophies;
    };
    if (!level || pays(level)) return level;
    const auto& levels = arena.levels();
    const auto isKnown = [&](const auto* each) { return Profile().PlayedLevels.HavePlayed(each); };
    const auto first = std::ranges::find_if(levels, pays);
    // The first paying level replaces the one of the date only while he has played none of this
    // arena's levels. After one match, or if no level pays, the date decides.
    return first == levels.end() || std::ranges::any_of(levels, isKnown) ? level : *first;
}

const PlayerArenaProgressTO* PlayerArenas::GetArenaProgress(const ArenaTemplate& arena) {
    return FindProgress(arena);
}

PlayerArenaProgressTO* PlayerArenas::FindProgress(const ArenaTemplate& arena) {
    // Arenas with the same parent share one record and thus one chest. The arena asked for last is
    // written into it as the child.
    const std::string& family = GetParentProgressArena(arena).id;
    const auto& known = Read().progresses;
    const auto found =
        std::ranges::find_if(known, [&](const auto& each) { return each->arena_id == family; });
    if (found == known.end()) {
        // A missing record is made only for the last unlocked arena; for others null means that
        // they are not unlocked.
        return &arena == LastUnlockedArena() ? &CreateAndAddProgress(arena) : nullptr;
    }
    // This is asked in each picture, and marks the profile for saving only where it changes it.
    auto& progress = const_cast<PlayerArenaProgressTO&>(**found);
    if (progress.childArena_id != arena.id) {
        progress.SetChildArena(&arena);
        Profile().MarkDirty();
    }
    EnsureArenaProgressValid(progress);
    return &progress;
}

PlayerArenaProgressTO& PlayerArenas::CreateAndAddProgress(const ArenaTemplate& arena) {
    PlayerArenaProgressTO progress;
    progress.SetArena(&GetParentProgressArena(arena));
    progress.SetChildArena(&arena);
    PlayerArenaProgressTO& added = *Data().progresses.emplace_back(std::move(progress));
    // Both arenas must be set by now, since the choice of the first chest reads them.
    EnsureArenaProgressValid(added);
    return added;
}

// Brings a record into a valid state, and is called after each change to its progress. The order
// matters: first there must be a chest, then a target, and only then can the chest be full and
// begin to open. A second call changes nothing more once these hold.
void PlayerArenas::EnsureArenaProgressValid(PlayerArenaProgressTO& progress) {
    // A chest that the game has lost since is replaced, and opens from the same start.
    if (!progress.chestTemplate()) {
        // Choosing moves an index on, so it is done only when a chest is needed. If none is found,
        // the next call tries again.
        progress.SetChestTemplate(GetNextGachaBox(progress));
        progress.chestProgressTarget = GetChestProgressTargetCount();
        if (progress.chestTemplate()) Profile().MarkDirty();
    }
    // Fills in a target that was 0 when the chest was chosen. A target above 0 stays until the
    // next chest, even if a new arena asks for more.
    if (progress.chestProgressTarget == 0 && GetChestProgressTargetCount() != 0) {
        progress.chestProgressTarget = GetChestProgressTargetCount();
        Profile().MarkDirty();
    }
    // At least one point is needed, or a target of 0 would make an empty chest full.
    const bool isFull =
        progress.chestProgress >= 1 && progress.chestProgress >= progress.chestProgressTarget;
    // A chest that is opening must not pass, or its start would be moved to now and the wait begin
    // again.
    if (IsOpening(progress) || !isFull || !progress.chestTemplate()) return;
    // Points above the target are not carried over: 12 points for a target of 10 start the chest
    // and leave 0.
    progress.chestProgress = 0;
    progress.chestStartOpenTimeMsecs = Profile().NowMs();
    Profile().LocalNotifications.MarkDirty();
    Profile().MarkDirty();
}

int PlayerArenas::GetChestProgressTargetCount() {
    const ArenaTemplate* arena = LastUnlockedArena();
    return arena ? arena->chestProgressTarget : 0;
}

// The first chests of an arena come in their own order.
const GachaBoxTemplate* PlayerArenas::GetNextGachaBox(PlayerArenaProgressTO& progress) {
    const ArenaTemplate* arena = progress.childArena() ? progress.childArena() : progress.arena();
    if (arena) {
        const auto& first = arena->initialWinningChestSequence();
        // Damaged saves may have an index below 0.
        if (static_cast<size_t>(progress.initialChestIndex) < first.size()) {
            // The index is kept in each record and stops at the length of the list, after which
            // the repeating chests follow. A negative one becomes huge as size_t and goes there
            // directly.
            return first[static_cast<size_t>(progress.initialChestIndex++)];
        }
    }
    const auto& sequence = GetRepeatingSequence();
    if (sequence.empty()) return nullptr;
    // One counter serves all arenas. It is counted without a sign, so that passing the largest
    // value wraps round instead of overflowing, and is cut to the list when used: with 3 chests, 4
    // gives the second one. A change to a shorter list is therefore no problem.
    const auto index = static_cast<uint32_t>(Data().rewardChestIndex);
    Data().rewardChestIndex = static_cast<int32_t>(index + 1);
    return sequence[index % sequence.size()];
}

// The chests of the player's division, or of the next one below that has any.
const std::vector<const GachaBoxTemplate*>& PlayerArenas::GetRepeatingSequence() {
    const auto& divisions = Profile().ConfigCache().SortedTrophyDivisions;
    auto division = std::ranges::find(divisions, TrophiesDivision());
    if (division != divisions.end()) {
        // Steps one past the player's division and back at the start of each round, so his own is
        // looked at first and the lowest last. If he is in the second of three and it has no
        // chests, the first is asked.
        for (++division; division != divisions.begin();) {
            --division;
            if (!(*division)->winningChestSequence().empty()) {
                return (*division)->winningChestSequence();
            }
        }
    }
    static const std::vector<const GachaBoxTemplate*> kNone;
    // When no division has chests, those of the last unlocked arena are used. The empty list is
    // static because a reference is returned.
    const ArenaTemplate* arena = LastUnlockedArena();
    return arena ? arena->winningChestSequence() : kNone;
}

void PlayerArenas::MatchFinished(const MatchReport& match, RewardingGroup& rewards) {
    const ArenaTemplate* arena = match.Setup.arena();
    if (!arena || arena->chestProgressStat.empty()) return;
    const int points = GameWorldUtils::GetScore(arena->chestProgressStat, match.Stats).IntValue();
    // With less than one point the record is not even looked up, so such a match shows no step.
    PlayerArenaProgressTO* progress = points >= 1 ? FindProgress(*arena) : nullptr;
    if (!progress) return;
    const auto step = std::make_shared<RewardingArenaProgressStep>();
    if (IsOpening(*progress)) {
        // An opening chest takes no points. The step tells the full target, because the stored
        // progress has been 0 since the opening began.
        step->ArenaProgressBefore = progress->chestProgressTarget;
    } else {
        // Remembered before the points are added, as a chest that gets full falls back to 0 at
        // once.
        step->ArenaProgressBefore = progress->chestProgress;
        progress->chestProgress += points;
        EnsureArenaProgressValid(*progress);
        Profile().MarkDirty();
    }
    // Taken after the update, so the step has the state before and after the match.
    step->ArenaProgressed = *progress;
    step->ArenaProgressedLevel = match.Setup.level();
    rewards.Add(step);
}

std::optional<std::chrono::milliseconds> PlayerArenas::GetTimeToChestFinishOpen(
    const PlayerArenaProgressTO& progress) const {
    if (!IsOpening(progress)) return std::nullopt;
    // Goes below 0 when the chest is overdue: a start at 1000 and a duration of 5000 give -1000 at
    // 7000. Null means that nothing is opening.
    return std::chrono::milliseconds(progress.chestStartOpenTimeMsecs +
                                     progress.chestTemplate()->openDurationMsecs -
                                     Profile().NowMs());
}

bool PlayerArenas::CanOpenArenaChestNow(const ArenaTemplate& arena) {
    const PlayerArenaProgressTO* progress = FindProgress(arena);
    const auto left = progress ? GetTimeToChestFinishOpen(*progress) : std::nullopt;
    return left && left->count() <= 0;
}

std::shared_ptr<RewardingGroup> PlayerArenas::OpenArenaChest(const ArenaTemplate& arena) {
    if (!CanOpenArenaChestNow(arena)) return nullptr;
    auto rewards = std::make_shared<RewardingGroup>(Profile());
    PlayerArenaProgressTO& progress = *FindProgress(arena);
    // Copied, because the record names the next chest by the time the rewards are finished.
    const std::string chest = progress.chestTemplate_id;
    EndArenaChestOpen(progress, *rewards);
    rewards->Finish(chest);
    return rewards;
}

void PlayerArenas::EndArenaChestOpen(PlayerArenaProgressTO& progress, RewardingGroup& rewards) {
    // Fetched before the record is cleared, since it is still needed for the rewards at the end.
    const GachaBoxTemplate* chest = progress.chestTemplate();
    progress.SetChestTemplate(nullptr);
    progress.chestProgress = 0;
    progress.chestStartOpenTimeMsecs = 0;
    // With the template gone this chooses the next chest, and with the progress at 0 that one
    // starts to fill, not to open. The record is complete before the rewards are claimed.
    EnsureArenaProgressValid(progress);
    Profile().LocalNotifications.MarkDirty();
    Profile().MarkDirty();
    GachaBoxesSystem::ClaimGachBox(*chest, nullptr, rewards);
}

int PlayerArenas::GetPayToSkipArenaChestPrice(const PlayerArenaProgressTO& progress) const {
    return GetSkipPrice(Profile(), GetTimeToChestFinishOpen(progress));
}

Purchase PlayerArenas::PayToSkipArenaChest(const ArenaTemplate& arena) {
    const PlayerArenaProgressTO* progress = FindProgress(arena);
    // With nothing opening there is nothing to skip, and the purchase stays empty.
    if (!progress || !IsOpening(*progress)) return {};
    Purchase purchase = SkipWait(Profile(), GetTimeToChestFinishOpen(*progress), progress->arena_id,
                                 [this, &arena](RewardingGroup& rewards) {
                                     // The record is looked up again when the payment goes
                                     // through, which may be later than this call. The arena is
                                     // held by reference and must live as long as the purchase.
                                     EndArenaChestOpen(*FindProgress(arena), rewards);
                                 });
    // The start time stands for this one chest. If it is opened meanwhile and the next begins, the
    // starts differ and the offer is over.
    const int64_t started = progress->chestStartOpenTimeMsecs;
    purchase.IsOffered = [this, &arena, started] {
        const PlayerArenaProgressTO* now = FindProgress(arena);
        return now && IsOpening(*now) && now->chestStartOpenTimeMsecs == started;
    };
    return purchase;
}

void PlayerArenas::DebugSetAllChest() {
    for (auto& progress : Data().progresses) {
        // Chests that are opening already keep their start.
        if (IsOpening(*progress) || !progress->chestTemplate()) continue;
        progress->chestProgress = progress->chestProgressTarget;
        // Starts the opening of the chest just filled.
        EnsureArenaProgressValid(*progress);
    }
}

void PlayerArenas::DebugSkipAllChestTimes(float timeRemainingSecs) {
    const auto left = static_cast<int64_t>(timeRemainingSecs * 1000);
    for (auto& progress : Data().progresses) {
        if (!IsOpening(*progress)) continue;
        // Sets the start back so that exactly the wanted time remains: at 10000, with 2000 to be
        // left of 5000, the start is 7000, and 7000 + 5000 - 10000 is 2000.
        progress->chestStartOpenTimeMsecs =
            Profile().NowMs() + left - progress->chestTemplate()->openDurationMsecs;
    }
    Profile().LocalNotifications.MarkDirty();
}

// --- What the device says when a chest is ready

void PlayerArenas::OnPopulateNotifications(std::vector<NotificationParameters>& list) {
    const auto& meta = Profile().Config().metaConfig;
    // Without a text no notices are made, even if there is a title.
    if (!meta || meta->arenaChestReadyNotificationText.empty()) return;
    const TrophyDivision* division = TrophiesDivision();
    for (const auto& progress : Read().progresses) {
        const auto left = GetTimeToChestFinishOpen(*progress);
        // Chests that are overdue get no notice, as its time would lie in the past.
        if (!left || left->count() < 0) continue;
        const ArenaTemplate* arena =
            progress->childArena() ? progress->childArena() : progress->arena();
        const Replacements values{{"chest", progress->chestTemplate()->name},
                                  {"arena", arena ? arena->name : ""},
                                  {"currentDivision", division ? division->name : ""}};
        // The wait is measured by the profile's clock but added to the system's, so a difference
        // between the two does not shift the notice.
        list.push_back(
            {.title = QZLang::ReplaceString(meta->arenaChestReadyNotificationTitle, values),
             .body = QZLang::ReplaceString(meta->arenaChestReadyNotificationText, values),
             .notificationUtcTime = SystemClock().UtcNow() + *left});
    }
}

}  // namespace grindle
