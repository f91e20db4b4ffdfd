/*
 * Checks single features of a player profile, each on a session of its own: the change events, the
 * record that enters a match, the badge counts, the chat timestamp and the choice of the next
 * tutorial step. The fixture starts the session in its constructor, so a test can use the profile
 * at once. A test that adds content afterwards has to start the session again and take what it
 * needs from the profile after that.
 */
#include "meta/profile/player_profile.h"

#include <gtest/gtest.h>

#include "config/meta/tutorials.h"
#include "config/transfer/match.h"
#include "meta/economy/player_boosters.h"
#include "meta/economy/player_character_cards.h"
#include "meta/economy/player_inventory.h"
#include "meta/economy/player_monies.h"
#include "meta/economy/rewarding_steps.h"
#include "meta/profile/player_heroes.h"
#include "meta/profile/player_roosters.h"
#include "meta/profile/player_tutorial.h"
#include "meta/profile/session_string_replacer.h"
#include "meta/support/test_session.h"
#include "protostore/json/tessel_json.h"

namespace grindle {
namespace {

struct PlayerProfileTest : testing::Test {
    PlayerProfileTest() { session.Start(); }
    TestSession session;
    PlayerProfile& Profile() { return session.Profile(); }
};

TEST_F(PlayerProfileTest, ScreensHearOfANewNameAndPictureOnce) {
    struct Screen : Live {
        void OnChanged() { ++changes; }
        int changes = 0;
    } screen;
    // Both events feed one counter, so the 2 below is one call for the name and one for the
    // picture. Setting an equal value again must raise nothing.
    Profile().NameChanged.Add(Bind<&Screen::OnChanged>(&screen));
    Profile().AvatarChanged.Add(Bind<&Screen::OnChanged>(&screen));
    Profile().SetName("Rosa");
    Profile().SetName("Rosa");
    Profile().SetAvatarId(7);
    Profile().SetAvatarId(7);
    EXPECT_EQ(screen.changes, 2);
}

TEST_F(PlayerProfileTest, EntersAMatchWithHisCardsAndWhatHelpsHim) {
    // Currency 3 is what the match record reports as trophies: the 120 set here comes back below
    // as player.trophies.
    Profile().Monies.Set(3u, 120);
    Profile().CharacterCards.Add(&session.Card(2), 1);
    Profile().CharacterCards.SetCardSelected(session.Card(2));
    RewardingGroup rewards(Profile());
    Profile().Heroes.AddHeroXP(session.Hero(1), 200, rewards);  // level 3, with a perk for gold
    // Taken after the level is reached but before the perk is bought, so it shows that the level
    // alone brings no modifier and that the one below comes from the purchase.
    const WorldPlayerTO before = Profile().CreateWorldPlayerTO();
    EXPECT_EQ(before.modifiers.size(), 0u);
    EXPECT_TRUE(TryPurchase(
        Profile(), Profile().Inventory.BuyPerk(*Profile().Config().GetGearGemById("perk"), 0)));
    const WorldPlayerTO player = Profile().CreateWorldPlayerTO();
    ASSERT_EQ(player.modifiers.size(), 1u);
    EXPECT_EQ(player.modifiers[0]->multiply3dp, 1100);
    ASSERT_EQ(player.characters.size(), 2u);
    EXPECT_EQ(player.characters[0]->card->template_id, 2u) << "the selected one first";
    EXPECT_EQ(player.playerLevel, 3);
    EXPECT_EQ(player.trophies, 120);
    EXPECT_EQ(player.division_id, "high");
    EXPECT_EQ(player.varnel, Profile().Varnel());
}

TEST_F(PlayerProfileTest, BadgesCountWhatIsNewUntilItIsSeen) {
    PlayerRoosters& badges = Profile().Roosters;
    // Starts the counts from zero, so that whatever the start of the session has marked does not
    // enter the sums below.
    badges.MarkAllSeen();
    Profile().CharacterCards.Add(&session.Card(2), 1);
    Profile().CharacterCards.Add(&session.Card(3), 1);
    Profile().CharacterCards.Add(&session.Card(3), 1);
    // Card 3 was added twice but counts once, so cards 2 and 3 make 2.
    EXPECT_EQ(badges.Search(PlayerRoosters::GetQueryForAllCards()), 2);
    EXPECT_EQ(badges.Search(PlayerRoosters::GetQueryForCards(session.Hero(2))), 1);
    EXPECT_TRUE(badges.MarkSeen(PlayerRoosters::GetQueryForCard(session.Card(3))));
    // Nothing is left to mark the second time, hence false; the total falls from 2 to 1.
    EXPECT_FALSE(badges.MarkSeen(PlayerRoosters::GetQueryForCard(session.Card(3))));
    EXPECT_EQ(badges.Search(PlayerRoosters::GetQueryForAllCards()), 1);
    EXPECT_THROW(badges.Add(PlayerRoosters::GetQueryForAllCards()), ArgumentError);
    // 150 badges go in, X0 to X149, but the search by prefix answers with no more than 100. The
    // newest one can still be found by its full name.
    for (int i = 0; i < 150; ++i) badges.Add({"X" + std::to_string(i)});
    EXPECT_EQ(badges.Search({"X", true}), 100);
    EXPECT_EQ(badges.Search({"X149"}), 1);
}

TEST_F(PlayerProfileTest, TheLastChatMessageIsRememberedToTheTick) {
    EXPECT_FALSE(Profile().Roosters.GetLastSeenChat());
    Profile().Roosters.SetLastSeenChat(session.clock.UtcNow());
    EXPECT_EQ(Profile().Roosters.GetLastSeenChat(), session.clock.UtcNow());
    EXPECT_EQ(Profile().Record().roosters->lastChatMessageTimestamp, 638355968000000000);
}

TEST_F(PlayerProfileTest, ALessonStepWaitsUntilThePlayerCanDoIt) {
    session.content.tutorialSteps.emplace_back(TesselJson::Deserialize<TutorialStep>(
        R"({"id": 1, "element": "cards", "charCardUpgradable_id": 1})"));
    session.content.tutorialSteps.emplace_back(
        TesselJson::Deserialize<TutorialStep>(R"({"id": 2, "element": "cards"})"));
    session.Start();
    PlayerTutorial& lessons = session.Profile().Tutorial;
    // Step 1 stands first in the content, but its condition on card 1 does not hold yet, so the
    // search passes over it to step 2. With five more copies of the card it becomes step 1.
    EXPECT_EQ(lessons.GetNextStep("cards")->id, 2u);
    session.Profile().CharacterCards.Add(&session.Card(1), 5);
    EXPECT_EQ(lessons.GetNextStep("cards")->id, 1u);
    // Each call finishes whatever is next at that moment: step 1, then step 2.
    lessons.MarkStepFinished(lessons.GetNextStep("cards"));
    lessons.MarkStepFinished(lessons.GetNextStep("cards"));
    EXPECT_EQ(lessons.GetNextStep("cards"), nullptr);
    EXPECT_EQ(lessons.GetNextStep("shop"), nullptr);
}

}  // namespace
}  // namespace grindle
