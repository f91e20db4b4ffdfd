// The lessons, played with the keys and the mouse that they ask a newcomer for.
#include <gtest/gtest.h>

#include <algorithm>
#include <cmath>

#include "engine/ui/graphics/label.h"
#include "foundation/text/qz_lang.h"
#include "gameui/guidance/tutorial_tryptic_dialog.h"
#include "main/support/thumbs.h"
#include "main/support/weapon_button.h"
#include "match/lessons/control_tutorials.h"
#include "match/lessons/level_tutorial_indicator.h"
#include "match/lessons/tutorial_complete_dialog.h"
#include "match/lessons/walking_keys.h"
#include "menus/main/main_menu.h"
#include "simulation/core/world_tasks.h"
#include "simulation/effects/effect_group.h"
#include "simulation/effects/entity_effects.h"
#include "simulation/entities/entity_character_input.h"
#include "simulation/entities/entity_control_zone.h"
#include "simulation/level/level_control_zone_rules.h"
#include "simulation/level/level_payload_manager.h"
#include "simulation/level/level_rules.h"
#include "simulation/level/level_scores.h"
#include "simulation/level/nodes/flag_node.h"
#include "simulation/level/nodes/tutorial_nodes.h"
#include "support/captured_log.h"

namespace grindle {
namespace {

// Plays the lessons to their end with keys, mouse and thumbs, and checks that what the player does
// is counted and that the way leads back to the menu. Most tests give PlayUntil a limit in
// seconds, a condition and an action that plays for him, while Reached tells how many goals are
// done. Finish plays a whole lesson by its hints alone, and ExpectPraiseAndTheMenu is the common
// ending. Fall serves that ending: as a task of the world it takes all health from a hero after
// one frame.
Routine Fall(Ref<Entity> hero) {
    co_await NextFrame{};
    hero->SetHealth(FixedNumber::Zero);
}

// Nobody is hurt any more while the newcomer reads, nor who comes back only now, though the fight
// goes on.
void ExpectNobodyCanBeHurt(Newcomer& he) {
    const auto& players = he.World().Players->ActivePlayers();
    // One player steered by the computer is enough for the check, but there has to be one.
    const auto bot = std::ranges::find_if(players, &WorldPlayer::HasActiveAi);
    ASSERT_NE(bot, players.end());
    he.World().Tasks->Start(Fall((*bot)->GetEntity()), nullptr);
    he.Run(1);
    // If he has fallen, he gets ten seconds to come back. The entity is asked for anew below,
    // since it need not be the one that fell.
    ASSERT_TRUE(he.RunUntil([&] { return (*bot)->HasActiveEntity(); }, 10));
    const auto& effects = (*bot)->GetEntity()->Effects->Groups();
    EXPECT_TRUE(std::ranges::any_of(
        effects, [](const auto& group) { return group->Effect.id == "lesson_over"; }));
}

void ExpectPraiseAndTheMenu(Newcomer& he) {
    he.Run(1);
    // Has to come before the button is pressed, because that ends the match in which the bot is
    // felled.
    ExpectNobodyCanBeHurt(he);
    const auto* wellDone = he.Find<TutorialCompleteDialog>();
    ASSERT_TRUE(wellDone);
    he.Press(*wellDone->closeButton);
    EXPECT_TRUE(he.RunUntil([&] { return he.Find<MainMenu>(); }, 10));
}

TEST(Lessons, EachThingThatIsAskedForLeadsToTheNextAndThenToTheMenu) {
    const CapturedLog log;
    Newcomer he;
    ASSERT_TRUE(he.RunUntil([&] { return he.Hero(); }, 20));
    he.Run(7);
    EXPECT_EQ(he.Reached(), 0) << "Who does nothing is told what to do, and nothing else happens.";
    // Makes a condition for PlayUntil. The count is captured by value, as the inner function is
    // still used after this one has returned.
    const auto hasReached = [&](int count) {
        return [&he, count] { return he.Reached() >= count; };
    };

    EXPECT_TRUE(he.PlayUntil(5, hasReached(1), [&] { he.Fire(); })) << "Aim and fire";
    ASSERT_TRUE(he.RunUntil([&] { return he.Find<WalkingKeys>(); }, 5));
    he.Run(0.1);
    EXPECT_EQ(he.Find<WalkingKeys>()->Object().Get<Label>()->Text(), "Hold W, A, S or D");
    const FVector ring = FVector::FromUnreliable(-16, 5);
    EXPECT_TRUE(he.PlayUntil(5, hasReached(2), [&] { he.WalkTo(ring); })) << "Walk";
    he.Run(2);
    // The key stays down while he fires and is let go afterwards, so that it does not reach into
    // the next part.
    he.Hold(Key::Space, true);
    EXPECT_TRUE(he.PlayUntil(3, hasReached(3), [&] { he.Fire(); })) << "Use the ultimate";
    he.Hold(Key::Space, false);
    const auto goHome = [&] { he.WalkTo(FVector::FromWhole(-17, 0)); };
    // False is the good answer here: for 90 seconds he keeps away, and the fourth goal must not be
    // reached without him.
    EXPECT_FALSE(he.PlayUntil(90, hasReached(4), goHome)) << "Friends wait for him";

    const auto& lesson = *he.World().Nodes->FindNodeType<LvlTutorialControlZonesNode>();
    const auto takeZone = [&] {
        // The zone is read at each call, because the lesson puts another one in its place. So the
        // same action takes the first zone and then the second.
        he.WalkTo(lesson.CurrentControlZone->Position());
        he.Fire();
    };
    EXPECT_TRUE(he.PlayUntil(15, hasReached(4), takeZone)) << "Take the first zone";
    // One zone of two must not yet finish the lesson.
    EXPECT_FALSE(he.Find<TutorialCompleteDialog>());
    EXPECT_TRUE(he.PlayUntil(60, hasReached(5), takeZone)) << "Take the second one";
    const auto zones = he.World().FindComponent<LevelControlZoneRules>()->GetControlZones();
    EXPECT_FALSE(zones[2]->Enabled()) << "nobody has told him of a third one";

    ExpectPraiseAndTheMenu(he);
}

bool IsTold(Newcomer& he, const char* title) {
    const auto* prompt = he.Find<LevelTutorialIndicator>();
    // Without an indicator, or without a text in it, he counts as told nothing.
    const Component* shown = prompt ? prompt->texts->TextObjects[0] : nullptr;
    return shown && shown->Object().Get<Label>()->Text() == QZLang::Tran(title);
}

// Finishes a lesson as somebody who does what panel, arrow and list say, and knows nothing else.
void Finish(Newcomer& he, const char* lesson, double seconds) {
    // Not every lesson has to open with a panel. If none comes within a second, the play goes on
    // without it.
    if (he.RunUntil([&] { return he.Find<TutorialTrypticDialog>(); }, 1)) {
        he.Run(1);
        he.Press(*he.Find<TutorialTrypticDialog>()->closeBtn);
    }
    ASSERT_TRUE(he.RunUntil([&] { return he.Find<LevelScene>(); }, 20)) << lesson;
    double time = 0;
    bool wasThere = false;
    const auto isPraised = [&] { return he.Find<TutorialCompleteDialog>() != nullptr; };
    while (time < seconds && !isPraised()) {
        // Pressed in the first half of each second and released in the second half: at 3.2 the
        // rest is 0.2 and the key is down, at 3.7 it is up. So a press that came too early is
        // followed by another.
        const bool isPressing = std::fmod(time, 1) < 0.5;
        // Without a hero there is nobody to steer, but the frames and the time have to go on.
        if (he.Hero()) {
            he.UseUltimate(isPressing && he.Find<UltimateTutorial>());
            he.FollowArrow();
            he.Fire();
        }
        time += he.Frame();
        const FixedNumber sinceStart = he.World().Rules->TimeSinceStart();
        // Stays true once his hero has been there in a frame before the start of the round, that
        // is, at a time of 0 or less.
        wasThere |= sinceStart <= 0 && he.Hero();
    }
    std::cout << lesson << " takes " << time << " s" << std::endl;
    EXPECT_TRUE(wasThere) << lesson << " begins without him";
    ASSERT_TRUE(isPraised()) << lesson;
    ExpectPraiseAndTheMenu(he);
}

TEST(Lessons, AreFinishedByWhoDoesWhatTheySay) {
    // The first entry is spelled out as a pair because the type of the list is deduced from it;
    // braces alone would not do.
    for (const auto& [lesson, seconds] :
         {std::pair("learn-zones", 110.0), {"learn-flag", 60.0}, {"learn-cart", 60.0}}) {
        Newcomer he(lesson);
        Finish(he, lesson, seconds);
    }
}

// The lesson goes on to the second zone then, and its list does, too.
TEST(Lessons, FriendsMayTakeTheFirstZoneWithoutHim) {
    Newcomer he("learn-zones");
    ASSERT_TRUE(he.RunUntil([&] { return he.Hero(); }, 20));
    he.Run(2);
    const auto& lesson = *he.World().Nodes->FindNodeType<LvlTutorialControlZonesNode>();
    const auto& players = he.World().Players->ActivePlayers();
    const auto friends = std::ranges::find_if(players, [&](const auto& player) {
        return player->HasActiveAi() && player->Team == he.Hero()->Team();
    });
    ASSERT_NE(friends, players.end());
    Entity& mate = *(*friends)->GetEntity();
    // The lesson has gone on when its current zone is the second one.
    const auto hasTaken = [&] { return lesson.CurrentControlZone == lesson.SecondControlZone; };
    // The friend is set back onto the zone again and again, for the computer that steers him would
    // walk him away. The hero himself does nothing meanwhile.
    ASSERT_TRUE(
        he.PlayUntil(30, hasTaken, [&] { mate.SetPosition(lesson.FirstControlZone->Position()); }));
    he.Run(0.5);
    // One goal is done although he had no part in it.
    EXPECT_EQ(he.Reached(), 1);
}

// Thumbs finish each lesson, whichever way the phone is held.
TEST(Lessons, AreFinishedByThumbs) {
    for (const glm::ivec2 size : {glm::ivec2(2400, 1080), {1080, 2400}}) {
        // The width tells both ways of holding the phone apart when something fails: 2400 lies on
        // its side, 1080 stands upright.
        SCOPED_TRACE(size.x);
        for (const char* lesson : {"learn-zones", "learn-flag", "learn-cart"}) {
            Thumbs he(lesson, {size, 400});
            Finish(he, lesson, 120);
        }
    }
}

TEST(Lessons, TheFirstShotOfWhoOnlyTapsHits) {
    Thumbs he("learn-zones", {{2400, 1080}, 400});
    ASSERT_TRUE(he.RunUntil([&] { return he.Find<AimTutorial>(); }, 30));
    he.Run(7);  // until the round has begun
    he.pointer = WindowEvent::kFirstFinger + 1;
    for (int shot = 0; shot < 4; ++shot) {
        // The button is only tapped in its middle and not dragged, so the thumb gives no direction
        // to the shot.
        he.Tap(MiddleOfButton(*he.Find<ButtonsControlUI>(), WeaponTypeAssignment::Primary));
        he.Run(1);
    }
    EXPECT_EQ(he.Reached(), 1);
}

// Whether somebody of his team covers his hero, or the name over him.
bool IsCrowded(Newcomer& he) {
    constexpr FixedNumber kClose = FixedNumber::FromInt(3);
    const Entity& hero = *he.Hero();
    return std::ranges::any_of(
        he.World().Players->EachTeamMember(hero.Team()), [&](const WorldPlayer* mate) {
            // The hero belongs to his own team and has to be left out, or he would always be
            // crowded by himself.
            return mate->HasActiveEntity() && mate->GetEntity() != &hero &&
                   mate->GetEntity()->Position().InRange(hero.Position(), kClose);
        });
}

// Whether two friends of his stand so close that one hides the other.
bool HideEachOther(Newcomer& he) {
    std::vector<FVector> places;
    for (const WorldPlayer* mate : he.World().Players->EachTeamMember(he.Hero()->Team())) {
        if (mate->HasActiveAi()) places.push_back(mate->GetEntity()->Position());
    }
    // With any other number of living friends than two the answer is no, which also keeps the two
    // places from being read when they do not exist.
    return places.size() == 2 && places[0].InRange(places[1], FixedNumber::One);
}

// The newcomer first tries out his weapon for three minutes, and has room for it. The round waits
// for him, but time does not stand still, by which heroes aim and turn.
TEST(Lessons, MayTakeLong) {
    Newcomer he("learn-zones");
    ASSERT_TRUE(he.RunUntil([&] { return he.Hero(); }, 20));
    // A condition that never holds lets PlayUntil use up its whole time.
    const auto never = [] { return false; };
    double crowded = 0, hidden = 0;
    he.PlayUntil(180, never, [&] {
        he.Fire();
        // Adds the length of the frame, so the sum is in seconds: he may be crowded for less than
        // 15 of the 180.
        if (IsCrowded(he)) crowded += he.frame;
        if (HideEachOther(he)) hidden += he.frame;
    });
    EXPECT_LT(crowded, 15);
    EXPECT_LT(hidden, 5);
    // The clock of the round has stopped at 60, while the time of the world has run on beyond 170.
    EXPECT_EQ(he.World().Rules->TimeSinceStart(), 60);
    EXPECT_GT(he.World().Time(), 170);
    EXPECT_EQ(he.Reached(), 1);
    // The pointer is lifted first, so that for the next two seconds he only walks and no aim
    // should remain.
    he.Point(WindowEvent::Kind::PointerUp, {0, 0});
    he.PlayUntil(2, never, [&] { he.WalkTo(FVector::FromWhole(-25, 0)); });
    EXPECT_FALSE(he.Hero()->ControlInput->UserInputAim().HasMagnitude())
        << "he still looks where he fired";
    EXPECT_EQ(he.World().Players->User()->Stats().Get(PlayerStatKey::DamageTaken), 0);
}

TEST(Lessons, TheFlagIsTakenAndCarriedHome) {
    Newcomer he("learn-flag");
    ASSERT_TRUE(he.RunUntil([&] { return IsTold(he, "lesson-flag-goto"); }, 20));
    he.Run(5);
    EXPECT_TRUE(IsTold(he, "lesson-flag-goto")) << "until he goes";
    EXPECT_FALSE(IsCrowded(he));
    EXPECT_FALSE(HideEachOther(he));
    const auto& flag = *he.World().Nodes->FindNodeType<LvlPickupFlagSpawnNode>();
    const auto isGone = [&] { return !flag.IsFlagOnGround(); };
    // First he goes some way and then back again, 15 seconds each, and both times the flag has to
    // stay on the ground.
    for (const int x : {-4, -17}) {
        const auto walk = [&] { he.WalkTo(FVector::FromWhole(x, 0)); };
        EXPECT_FALSE(he.PlayUntil(15, isGone, walk))
            << "Friends wait for who reads or goes home again";
    }
    const auto hasFlag = [&] {
        // The first half is needed when nobody carries the flag and he has no hero just then, for
        // two empty references would be equal.
        return flag.CarryingEntity() && flag.CarryingEntity() == he.Hero();
    };
    const auto play = [&] {
        he.Fire();
        // The goal is chosen anew at each call: to the flag while he does not have it, home as
        // soon as he does, and back to the flag if he loses it. So one action serves for the rest
        // of the lesson.
        he.WalkTo(hasFlag() ? FVector::FromUnreliable(-12, -7) : flag.Position());
    };
    EXPECT_TRUE(he.PlayUntil(10, hasFlag, play));
    // The hint has to change within two seconds after he has taken the flag, while he is already
    // on his way.
    EXPECT_TRUE(he.PlayUntil(
        2, [&] { return IsTold(he, "lesson-flag-holding"); }, play));
    EXPECT_TRUE(he.PlayUntil(
        90, [&] { return he.Reached() == 1; }, play));
    ExpectPraiseAndTheMenu(he);
}

TEST(Lessons, TheCartRollsWhileNobodyHoldsItUp) {
    Newcomer he("learn-cart");
    ASSERT_TRUE(he.RunUntil([&] { return he.Find<TutorialTrypticDialog>(); }, 5));
    he.Run(1);
    he.Press(*he.Find<TutorialTrypticDialog>()->closeBtn);
    ASSERT_TRUE(he.RunUntil([&] { return IsTold(he, "lesson-cart-goto"); }, 20));
    const auto& cart = he.World().FindComponent<LevelPayloadManager>()->KartControlZone();
    double heldUp = 0, longestLie = 0;
    const auto play = [&] {
        he.Fire();
        he.WalkTo(cart.Position());
        // Grows by each frame in which the cart is contested and falls back to 0 when it is free.
        // If an enemy stands there for 3 seconds and the hint changes after 1, the longest lie is
        // about 1.
        heldUp = cart.Contested() ? heldUp + he.frame : 0;
        if (IsTold(he, "lesson-cart-moving")) longestLie = std::max(longestLie, heldUp);
    };
    EXPECT_TRUE(he.PlayUntil(
        120, [&] { return he.Reached() == 1; }, play));
    EXPECT_LT(longestLie, 2) << "Keep pushing! says the lesson, while an enemy stands in its way.";
    ExpectPraiseAndTheMenu(he);
}

// The cart may be far from its mark, as when friends have pushed it past the first one without him,
// or enemies back behind theirs.
TEST(Lessons, TheCartNeedNotReachAMarkThatIsFarAway) {
    Newcomer he("learn-cart");
    ASSERT_TRUE(he.RunUntil([&] { return he.Find<TutorialTrypticDialog>(); }, 5));
    he.Run(1);
    he.Press(*he.Find<TutorialTrypticDialog>()->closeBtn);
    ASSERT_TRUE(he.RunUntil([&] { return he.Hero(); }, 20));
    auto& cart = *he.World().FindComponent<LevelPayloadManager>();
    // Moves the cart by hand before he has done anything, so the lesson has to cope with the place
    // where it finds it.
    cart.SetProgress(FixedNumber::FromTwoDecimal(10));
    const auto play = [&] {
        he.Fire();
        he.WalkTo(cart.KartControlZone().Position());
    };
    EXPECT_TRUE(he.PlayUntil(
        120, [&] { return he.Reached() == 1; }, play));
    // The lesson is done while this score is still 0, so no mark had to be reached for it.
    EXPECT_EQ(he.World().Scores->GetTeamScore(1), 0);
}

}  // namespace
}  // namespace grindle
