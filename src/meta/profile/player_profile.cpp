#include "meta/profile/player_profile.h"

#include <algorithm>
#include <utility>

#include "app/config/game_config_handle.h"
#include "config/meta/arenas.h"
#include "config/transfer/match.h"
#include "engine/container/container.h"
#include "engine/math/chance.h"
#include "engine/services/device_facts.h"
#include "foundation/platform/app_version.h"
#include "meta/ads/player_video_ads.h"
#include "meta/arenas/player_arena_seasons.h"
#include "meta/arenas/player_arenas.h"
#include "meta/economy/player_boosters.h"
#include "meta/economy/player_character_cards.h"
#include "meta/economy/player_inventory.h"
#include "meta/economy/player_monies.h"
#include "meta/economy/player_shop_card_rotations.h"
#include "meta/economy/player_timed_gacha_boxes.h"
#include "meta/guild/player_guild.h"
#include "meta/guild/player_guild_seasons.h"
#include "meta/leaderboards/leaderboard_submissions.h"
#include "meta/match/player_active_match.h"
#include "meta/match/player_open_matches.h"
#include "meta/profile/player_dailies.h"
#include "meta/profile/player_heroes.h"
#include "meta/profile/player_level.h"
#include "meta/profile/player_local_notifications.h"
#include "meta/profile/player_played_levels.h"
#include "meta/profile/player_profile_stats.h"
#include "meta/profile/player_roosters.h"
#include "meta/profile/player_tutorial.h"
#include "meta/tournaments/player_tournaments.h"
#include "simulation/core/world_setup.h"

namespace grindle {
namespace {

// The code by which others know the platform of a player.
int GetPlatformCode(std::string_view platform) {
    if (platform == "Android") return 11;
    if (platform == "iOS") return 8;
    return 13;
}

ServerTime::Reading ReadClock(const PlayerProfileTO& record) {
    const PlayerClockTO clock = record.clock ? *record.clock : PlayerClockTO();
    const int64_t expected = std::max(clock.expectedMsecs, clock.deviceMsecs);
    for (const int64_t time : {clock.gameMsecs, clock.deviceMsecs, expected}) {
        if (!IsUnixMs(time)) return {};
    }
    return {UnixMsToDateTime(clock.gameMsecs), UnixMsToDateTime(clock.deviceMsecs),
            UnixMsToDateTime(expected), clock.isTold};
}

}  // namespace

PlayerProfile::PlayerProfile()
    : Monies(AddComponent<PlayerMonies>()),
      Heroes(AddComponent<PlayerHeroes>()),
      Level(AddComponent<PlayerLevel>()),
      Stats(AddComponent<PlayerProfileStats>()),
      PlayedLevels(AddComponent<PlayerPlayedLevels>()),
      Inventory(AddComponent<PlayerInventory>()),
      Boosters(AddComponent<PlayerBoosters>()),
      Dailies(AddComponent<PlayerDailies>()),
      LocalNotifications(AddComponent<PlayerLocalNotifications>()),
      Roosters(AddComponent<PlayerRoosters>()),
      Arenas(AddComponent<PlayerArenas>()),
      ArenaSeasons(AddComponent<PlayerArenaSeasons>()),
      TimedGachas(AddComponent<PlayerTimedGachaBoxes>()),
      CharacterCards(AddComponent<PlayerCharacterCards>()),
      Tutorial(AddComponent<PlayerTutorial>()),
      OpenMatches(AddComponent<PlayerOpenMatches>()),
      Tournaments(AddComponent<PlayerTournaments>()),
      ActiveMatch(AddComponent<PlayerActiveMatch>()),
      VideoAds(AddComponent<PlayerVideoAds>()),
      ShopCardRotations(AddComponent<PlayerShopCardRotations>()),
      Guild(AddComponent<PlayerGuild>()),
      GuildSeasons(AddComponent<PlayerGuildSeasons>()) {
    AddComponent<LeaderboardSubmissions>();
}
PlayerProfile::~PlayerProfile() = default;

void PlayerProfile::Attach(std::unique_ptr<IPlayerComponent> component) {
    component->profile_ = this;
    components_.push_back(std::move(component));
    if (scope_) components_.back()->Inject(*scope_);
}

void PlayerProfile::Inject(Container& scope) {
    scope.Get(gameConfig_, time_, chance_, device_);
    for (size_t i = 0; i < components_.size(); ++i) components_[i]->Inject(scope);
    scope_ = &scope;
}

void PlayerProfile::PopulateFromTO(PlayerProfileTO profileTO) {
    record_ = std::move(profileTO);
    for (const auto& component : components_) component->PopulateFromTO(record_);
    loaded_ = true;
    const int64_t error = time_->GoOnFrom(ReadClock(record_)).count();
    corrected_ = time_->GetCorrections();
    loadedMs_ = lastNowMs_ = NowMs();
    CorrectTimes({.now = lastNowMs_, .by = error});
    for (const auto& component : components_) component->OnAllComponentsPopulated();
    MarkDirty();
}

PlayerProfileTO PlayerProfile::PopulateToTO() {
    KeepClock();
    for (const auto& component : components_) component->PopulateToTO(record_);
    return record_;
}

void PlayerProfile::SaveNow() {
    MarkDirty();
    SaveWanted.Dispatch();
}

void PlayerProfile::FollowClock() {
    time_->FollowDevice();
    const ServerTime::Corrections before = std::exchange(corrected_, time_->GetCorrections());
    const int64_t missed = (corrected_.missed - before.missed).count();
    const int64_t wrong = (corrected_.wrong - before.wrong).count();
    const bool isBack = NowMs() < std::exchange(lastNowMs_, NowMs());
    if (missed != 0) {
        CorrectTimes({.now = lastNowMs_ - wrong, .by = missed, .since = loadedMs_});
    }
    if (wrong != 0 || isBack) CorrectTimes({.now = lastNowMs_, .by = wrong});
    if (missed != 0 || wrong != 0) MarkDirty();
    loadedMs_ += wrong;
    // Without a service, only what is saved still counts as played when the device's clock is set
    // before the next run.
    constexpr auto kBetweenSaves = std::chrono::minutes(10);
    const ServerTime::Reading now = time_->Read(), saved = ReadClock(record_);
    const bool isRecent = now.isTold || now.game < saved.game + kBetweenSaves;
    if (isRecent && !now.IsSetSince(saved)) return;
    KeepClock();
    MarkDirty();
}

void PlayerProfile::KeepClock() {
    const ServerTime::Reading now = time_->Read();
    PlayerClockTO& clock = record_.clock.Make();
    clock.gameMsecs = DateTimeToUnixMs(now.game);
    clock.deviceMsecs = DateTimeToUnixMs(now.device);
    clock.expectedMsecs = now.expected == now.device ? 0 : DateTimeToUnixMs(now.expected);
    clock.isTold = now.isTold;
}

void PlayerProfile::CorrectTimes(const ClockStep& step) {
    for (const auto& component : components_) component->CorrectTimes(step);
}

void PlayerProfile::TellMatchStarted(const WorldSetupTO& setup, const MatchJoinInfoTO* wayBack) {
    for (const auto& component : components_) component->MatchStarted(setup, wayBack);
}

void PlayerProfile::SetName(const std::string& name) {
    if (name == Name()) return;
    BasicData().name = name;
    MarkDirty();
    NameChanged.Dispatch();
}

void PlayerProfile::SetAvatarId(uint32_t avatarId) {
    if (avatarId == AvatarId()) return;
    BasicData().avatarId = avatarId;
    MarkDirty();
    AvatarChanged.Dispatch();
}

WorldPlayerTO PlayerProfile::CreateWorldPlayerTO() {
    WorldPlayerTO player;
    player.name = Name();
    player.varnel = Varnel();
    player.guildId = Guild.GuildUid();
    Inventory.AddAllPassiveModifierTo(player.modifiers);
    Boosters.AddActiveModifiersToList(player.modifiers);
    for (const BoosterTO* booster : Boosters.FindActiveBoosters()) {
        player.boosters_id.push_back(booster->template_id);
    }
    player.avatarId = AvatarId();
    player.playerLevel = Level.Level();
    player.skillRating = player.trophies = Monies.Trophies();
    for (const auto& card : CharacterCards.CardTOs()) {
        const int level = PlayerCharacterCards::GetPlayableLevel(*card);
        if (level == 0) continue;  // nobody plays with such a player
        CharacterTO& character = *player.characters.emplace_back(CharacterTO());
        character.card = card;
        character.card->level = level;
    }
    // Of the cards of a hero, the selected one comes first.
    std::ranges::stable_partition(player.characters,
                                  [](const auto& character) { return character->card->selected; });
    player.engineVersion = WorldSetup::VERSION;
    player.appVersion = kAppVersion;
    player.cmsVersion = gameConfig_->Version();
    player.platform = GetPlatformCode(device_->platform);
    if (const TrophyDivision* division = Arenas.TrophiesDivision()) {
        player.division_id = division->id;
    }
    return player;
}

const GameConfig& PlayerProfile::Config() const {
    return gameConfig_->Data();
}

const GameConfigCache& PlayerProfile::ConfigCache() const {
    return gameConfig_->Cache();
}

int64_t PlayerProfile::NowMs() const {
    return time_->GetCurrentTimeLongMs();
}

DateTime PlayerProfile::Date() const {
    return time_->GetDate();
}

DateTime PlayerProfile::DateBy(int64_t dateAheadMsecs) const {
    constexpr int64_t kCentury = 100ll * 365 * 24 * 3600 * 1000;
    return UnixMsToDateTime(NowMs() + std::clamp(dateAheadMsecs, -kCentury, kCentury));
}

int64_t PlayerProfile::DateAheadMsecs() const {
    return DateTimeToUnixMs(Date()) - NowMs();
}

}  // namespace grindle
