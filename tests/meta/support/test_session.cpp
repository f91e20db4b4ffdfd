/*
 * Sets up everything a player's profile needs and runs it without the app. Start puts a new
 * container over members that outlive it, and loads the profile through them; so files, clock and
 * settings carry over from one session to the next, while the objects made by the container do
 * not. Changes that were not marked for saving fail the test whenever time passes, events are
 * taken or the session ends. User, profile and scope can be used only after the first Start.
 */
#include "meta/support/test_session.h"

#include <gtest/gtest.h>

#include <algorithm>

#include "protostore/json/tessel_json.h"

namespace grindle {
namespace {

// The numbers depend on each other, so a change can upset tests that look unrelated. A new
// player's 100 gold pays for the perk at 50, but the 50 left do not reach the 60 for the first
// upgrade of a common card. Bow and Axe share one leveling, so editing it changes both.
constexpr std::string_view kContent = R"({
  "version": "1",
  "currencies": [
    {"id": 1, "name": "Gold", "idLabel": "Gold", "analytics": true, "max": 1000,
     "premiumConversion": [{"from": 0, "multiplier": 0.1}]},
    {"id": 2, "name": "Gems", "idLabel": "gems"},
    {"id": 3, "name": "Trophies", "idLabel": "trophies"},
    {"id": 4, "name": "Level", "idLabel": "playerLevel"},
    {"id": 5, "name": "Tin", "idLabel": "tin"}
  ],
  "metaConfig": {
    "trophiesCurrency_id": 3, "premiumCurrency_id": 2, "startingHeroXpCap": 300,
    "startingMonies": [{"currency_id": 1, "amount": 100}, {"currency_id": 2, "amount": 20}],
    "startingCards_id": [1], "numTimedChests": 2,
    "payToSkipPrices": [{"from": 0, "multiplier": 0.01}],
    "shopCardRotations": {"costMultiplier": 1.5, "maxPurchases": 3, "cycleDurationMsecs": 86400000}
  },
  "matchmakingConfig": {
    "maxSkillRating": 10000, "eloKfactor": 32, "eloSkillRange": 400,
    "findMatchEloLowerMinus": 10000, "findMatchEloUpperAdd": 10000
  },
  "Settings": {"maxActiveBoosters": 2},
  "trophyDivisions": [
    {"id": "low", "name": "Low", "minTrophies": 0, "isDivisionTier": true},
    {"id": "high", "name": "High", "minTrophies": 100, "loseRankAtTrophies": 80}
  ],
  "playerLevels": [
    {"id": "1", "level": 1},
    {"id": "2", "level": 2, "xpRequired": 100, "rewards": {"monies": [{"currency_id": 2, "amount": 1}]},
     "socketUnlocks_id": [1]},
    {"id": "3", "level": 3, "xpRequired": 100, "rewards": {"monies": [{"currency_id": 2, "amount": 2}]}}
  ],
  "heroLeveling": [{
    "id": "heroes",
    "levels": [
      {}, {"xpRequired": 100, "rewards": {"monies": [{"currency_id": 1, "amount": 10}]}},
      {"xpRequired": 100, "rewards": {"monies": [{"currency_id": 1, "amount": 20}]}, "perkUnlocked_id": "perk"},
      {"xpRequired": 200}
    ]
  }],
  "modifierTags": [{"id": 1, "name": "Health"}],
  "gemSockets": [{"id": 1, "name": "Round"}, {"id": 2, "name": "Square"}],
  "gearGems": [
    {"id": "perk", "prices": [{"currency_id": 1, "amount": 50}],
     "passiveModifiers": [{"tag_id": 1, "multiply3dp": 1100}]},
    {"id": "rune", "prices": [{"currency_id": 1, "amount": 30}], "sockets_id": [1],
     "sellPrice": {"currency_id": 1, "amount": 10},
     "passiveModifiers": [{"tag_id": 1, "multiply3dp": 1200}]},
    {"id": "gift", "sockets_id": [1]}
  ],
  "entities": [
    {"_type": "CharacterEntityTemplate", "id": 1, "idLabel": "ada", "name": "Ada", "leveling_id": "heroes"},
    {"_type": "CharacterEntityTemplate", "id": 2, "idLabel": "bo", "name": "Bo", "leveling_id": "heroes"}
  ],
  "characterCards": [
    {"id": 1, "idLabel": "bow", "name": "Bow", "entity_id": 1, "leveling_id": "common", "minDivision_id": "low"},
    {"id": 2, "idLabel": "harp", "name": "Harp", "entity_id": 1, "leveling_id": "rare", "minDivision_id": "high"},
    {"id": 3, "idLabel": "axe", "name": "Axe", "entity_id": 2, "leveling_id": "common", "minDivision_id": "low"}
  ],
  "characterCardRarities": [
    {"id": "common", "name": "Common", "order": 1, "gachaEverNcards": 1, "gachaMaxCardsPercent": 1,
     "shopRotationBasePrice": {"currency_id": 1, "amount": 15}, "shopRotationWeight": 1},
    {"id": "rare", "name": "Rare", "order": 2, "gachaEverNcards": 10,
     "shopRotationBasePrice": {"currency_id": 1, "amount": 40}, "shopRotationWeight": 1}
  ],
  "characterCardLeveling": [
    {"id": "common", "rarity_id": "common", "levels": [
      {}, {"cardsRequired": 4, "price": {"currency_id": 1, "amount": 60}, "uncapXp": 50}, {"cardsRequired": 8}
    ]},
    {"id": "rare", "rarity_id": "rare", "levels": [{"uncapXp": 150}, {"cardsRequired": 2}]}
  ]
})";

}  // namespace

// Makes one line of an event: the name, then item and quantity as far as they are present. An
// event "spend" with item "bow" and quantity 4 gives "spend bow 4", and without both just "spend".
// A value has to be a string or an int32_t; std::get throws on another type.
void TestSession::Events::On(const AnalyticEvent& event) {
    std::string text = event.EventName;
    for (const char* name : {"attributes:ig_item", "attributes:ig_item_quantity"}) {
        const AnalyticValue* value = event.Params.Find(name);
        if (!value) continue;
        const auto* word = std::get_if<std::string>(value);
        text += " " + (word ? *word : std::to_string(std::get<int32_t>(*value)));
    }
    list.push_back(text);
}

// Unknown keys are refused, so a misspelt one in the content above does not go unnoticed.
TestSession::TestSession()
    : TestSession(*TesselJson::Deserialize<GameConfig>(kContent, TesselJson::Unknown::Refuse)) {}

TestSession::TestSession(const GameConfig& data) : content(data) {
    // Added once, as signal and list both belong to the test session: events from before a restart
    // stay in the list until they are taken.
    analyticEvents_.Add(Bind<&Events::On>(&events_));
}

TestSession::~TestSession() {
    // The order matters: the check still needs the profile, which goes with the container, and the
    // container goes before the configurations it worked with are unregistered.
    LookForUnmarkedChanges();
    scope_.reset();
    TesselRoot::Default().Unregister(GameConfig::kType);
    TesselRoot::Default().Unregister(LangConfig::kType);
}

void TestSession::Start(const AuthTicket& signedIn) {
    // Stopped first, so that no routine of the last session runs on after its container is gone.
    tasklets.StopAllTasklets();
    time_.emplace(clock);
    if (hasServices) {
        // The server does not share the device's wrong clock: if that shows 14:00 and is set ahead
        // by two hours, the server's time is 12:00. Without services the time is left unset here.
        const auto now = clock.UtcNow() - clock.setAhead;
        time_->SetCurrentTime(DateTimeToUnixMs(std::chrono::floor<DateTime::duration>(now)));
    }
    // The last session's profile goes with its container, without a save. The pointers user_ and
    // buying_ are stale from here until they are set again below.
    scope_ = std::make_unique<Container>();
    // The data goes through bytes, as when it is loaded, so edits to content take effect at the
    // next Start and not in a running session.
    config_.Set(ReadDatabase<GameConfig>(content.ToBytes(), TesselRoot::Default()));
    scope_->BindInstance(saves_);
    scope_->BindInstance(config_);
    scope_->BindInstance(texts_);
    scope_->BindInstance(*time_);
    scope_->BindInstance(facts_);
    scope_->BindInstance(chance);
    scope_->BindInstance(device);
    scope_->BindInstance(analyticEvents_);
    // Bound under the interface, because the rules ask for a MetaUi and know nothing of the
    // listing one. The same goes for the web client, the tasklets and the videos.
    scope_->BindInstance<MetaUi>(ui);
    scope_->BindInstance(errors);
    scope_->BindInstance(pause);
    scope_->BindInstance(uploads);
    scope_->BindInstance(rejoin);
    scope_->BindInstance<HttpClient>(http);
    scope_->BindInstance(web_);
    scope_->BindInstance(deployment_);
    scope_->BindInstance(features);
    scope_->BindInstance(notifications);
    scope_->BindInstance<ITaskletRunner>(tasklets);
    scope_->BindInstance(guilds);
    // A test that wants videos has to set them before Start; later ones do not reach the
    // container.
    if (videos) scope_->BindInstance<IVideoAds>(*videos);
    scope_->BindSingle<VideoAdsHelper>();
    scope_->BindSingle<UserProfile>();
    scope_->BindSingle<BuyingHelper>();
    scope_->BindSingle<LeaderboardApi>();
    user_ = &scope_->Get<UserProfile>();
    buying_ = &scope_->Get<BuyingHelper>();
    user_->EnsureLoaded(signedIn);
    // The result is dropped on purpose: this look takes in the profile as loaded, so that later
    // ones report only what has changed since.
    unmarked_.Find(Profile());
}

void TestSession::LookForUnmarkedChanges() {
    // Without a Start there is no profile to look at, as when a test ends early and the destructor
    // calls this.
    if (!user_) return;
    EXPECT_EQ(unmarked_.Find(Profile()), "")
        << "has changed without MarkDirty, so nothing saves it";
}

std::vector<std::string> TestSession::TakeEvents() {
    LookForUnmarkedChanges();
    return std::exchange(events_.list, {});
}

}  // namespace grindle
