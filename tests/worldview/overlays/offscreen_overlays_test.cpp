/*
 * Checks the bubbles at the edge of the screen that point at team mates, fallen mates and flags.
 * The manager in the scope holds the current bubbles, and each is matched to its target through
 * the entity of its view. The tests move the camera away or change teams, health or flags in the
 * match, then draw frames with Run before they look at the bubbles again. Rules, entities and
 * assets must be set before Start.
 */
#include "config/gameplay/gameplay_settings.h"
#include "config/gameplay/level_nodes_modes.h"
#include "config/gameplay/level_rules.h"
#include "simulation/level/nodes/flag_node.h"
#include "simulation/level/nodes/world_nodes.h"
#include "simulation/players/world_player.h"
#include "simulation/players/world_players.h"
#include "worldview/overlays/emote_bubble_overlay.h"
#include "worldview/overlays/overlay_fixture.h"
#include "worldview/overlays/taken_room.h"
#include "worldview/overlays/team_offscreen_overlay_manager.h"

namespace grindle {
namespace {

class OffscreenOverlaysTest : public OverlayTest {
  protected:
    const auto& Bubbles() { return scope->Get<TeamOffscreenOverlayManager>().CurrentOverlays(); }
    // Null means that nothing points at this entity, which several tests expect of enemies.
    OffscreenEntityOverlay* BubbleOf(const Entity* entity) {
        for (OffscreenEntityOverlay* bubble : Bubbles()) {
            if (bubble->View()->GetEntity() == entity) return bubble;
        }
        return nullptr;
    }
    static glm::vec2 PlaceOf(const OffscreenEntityOverlay& bubble) {
        return bubble.Object().Get<UiRect>()->AnchoredPosition();
    }
};

TEST_F(OffscreenOverlaysTest, PointAtTeamMatesOutOfSight) {
    content.Rules().maxPlayers = 4;
    Start(4);
    ASSERT_EQ(Bubbles().size(), 2u);  // the user's own hero and his mate
    OffscreenEntityOverlay& mate = *Bubbles().front();
    EXPECT_TRUE(mate.IsOnScreen());
    EXPECT_FALSE(mate.offScreenHolder->Active());

    // The heroes stay near the origin, so a camera 200 to the right of it leaves them beyond the
    // left edge.
    LookAt({200, 0}, 30);
    Run(0.1);
    EXPECT_FALSE(mate.IsOnScreen());
    EXPECT_TRUE(mate.offScreenHolder->Active());
    EXPECT_LT(mate.Object().Get<CanvasGroup>()->alpha, 1) << "it fades in";
    Run(2);
    EXPECT_EQ(mate.Object().Get<CanvasGroup>()->alpha, 1);
    // Both bubbles are at the left edge. The newer one makes room, towards the middle.
    const float apart = glm::distance(PlaceOf(*Bubbles()[0]), PlaceOf(*Bubbles()[1]));
    EXPECT_GT(apart, mate.collisionRadius / 2);
    // At the left edge a greater x is nearer to the middle, so the first bubble in the list is the
    // one that has moved.
    EXPECT_GT(PlaceOf(*Bubbles()[0]).x, PlaceOf(*Bubbles()[1]).x);
}

TEST_F(OffscreenOverlaysTest, PointAtMatesWhoCanBeHelpedUp) {
    constexpr uint32_t kFallen = 6;
    content.AddEntity<BasicEntityTemplate>(kFallen).prototype_id = "match/fallen";
    assets.emplace_back("match/fallen");
    content.Settings().revivableMarkerEntity_id = kFallen;
    content.Rules().maxPlayers = 4;
    // Values ending in 2dp are hundredths: respawning takes 10 seconds and the window for reviving
    // lasts 5. The fallen are therefore still down when the bubbles are counted.
    content.Rules().steps[0]->respawnSeconds2dp = 1000;
    HeroRevivingSetting& reviving = content.Rules().heroReviving.Make();
    reviving.revivableWindowSeconds2dp = reviving.reviveTimeSeconds2dp = 500;
    reviving.reviveRange2dp = 100;
    Start(4);
    // One of these two is the user's mate and the other an enemy, so a count of 1 shows that the
    // enemy's marker is left out.
    for (const int fallen : {2, 3}) match->Kill(fallen);
    match->Run(2);
    Run(0.1);
    const auto isFallen = [](const OffscreenEntityOverlay* bubble) {
        return bubble->View()->GetEntity()->Template.id == kFallen;
    };
    EXPECT_EQ(std::ranges::count_if(Bubbles(), isFallen), 1) << "and at no enemy";
}

// Bubbles keep clear of buttons wherever at the edge these lie, and as soon as they are seen.
TEST_F(OffscreenOverlaysTest, NeverLieOnButtons) {
    Start(2);
    const EntityView& hero = *Bubbles().front()->View();
    auto& words = Show<EmoteBubbleOverlay>("hud/emote_bubble");
    words.Populate(ViewOf(*hero.GetEntity()), 100);
    SceneObject& button = engine.Create("button", &scope->Get<GameRootUI>().HudLayer());
    auto& rect = button.Add<UiRect>();
    rect.SetSizeDelta({90, 70});
    button.Add<KeepsPointersOff>();
    scope->Inject(button);
    for (const Component* pointer : std::initializer_list<Component*>{Bubbles().front(), &words}) {
        // Takes two opposite corners of each element in world space as a rectangle; a shared area
        // that is not empty means that they overlap.
        const auto isOn = [&] {
            const auto on = [](const UiRect& element) {
                const auto corners = element.WorldCorners();
                return Rect{glm::vec2(corners[0]), glm::vec2(corners[2])};
            };
            return !on(rect).Intersection(on(*pointer->Object().Get<UiRect>())).Empty();
        };
        // The hero lies opposite to where the camera goes: (-200, 0) sends his pointer to the
        // right edge, (200, 200) to the lower left corner. The last place is a little off the
        // middle of an edge.
        for (const glm::vec2 away :
             {glm::vec2(-200, 200), {-200, 0}, {200, 200}, {0, -200}, {30, 200}}) {
            LookAt(away, 30);
            // With the button off, the pointer settles where it would like to be. The button is
            // then laid exactly there, so the overlap is certain before the frames that have to
            // clear it.
            button.SetActive(false);
            Run(0.1);
            button.transform.SetPosition(pointer->Object().transform.Position());
            button.SetActive(true);
            ASSERT_TRUE(isOn()) << away.x << " " << away.y;
            Run(0.1);
            EXPECT_FALSE(isOn()) << pointer->Object().name << " " << away.x << " " << away.y;
        }
    }
}

// In some modes heroes change sides while they live, the user's own or others.
TEST_F(OffscreenOverlaysTest, AreForTheTeamsOfTheMoment) {
    content.Rules().maxPlayers = 4;
    Start(4);
    // The changes add up, as no hero is put back. Sides are compared with the user's team of the
    // moment, so his own hero counts as a mate even after he has changed.
    for (const int changing : {1, 2, 3}) {
        match->RunWith([&](TestClient& client) {
            WorldPlayer& player = *client.world.Players->FindActive(changing);
            client.world.Players->ForceSetTeam(player, player.Team == 1 ? 2 : 1);
        });
        Run(0.1);
        for (int id = 1; id <= 4; ++id) {
            const bool isMate = Hero(id).Team() == Hero(1).Team();
            EXPECT_EQ(BubbleOf(&Hero(id)) != nullptr, isMate) << changing << " " << id;
        }
    }
}

TEST_F(OffscreenOverlaysTest, TheFlagsGoesToWhoeverCarriesIt) {
    constexpr uint32_t kFlag = 5;
    content.AddEntity<BasicEntityTemplate>(kFlag).prototype_id = "match/flag";
    assets.emplace_back("match/flag");
    auto& node = content.AddNode<LvlPickupFlagSpawnTemplate>(40);
    node.flagEntity_id = kFlag;
    content.Rules().zoneCaptureSeconds2dp = 100;
    Start();
    const auto& flag = *World().Nodes->FindNodeType<LvlPickupFlagSpawnNode>();
    ASSERT_TRUE(flag.FlagEntity());
    EXPECT_TRUE(BubbleOf(flag.FlagEntity()));
    match->RunWith([](TestClient& client) {
        client.HeroOf(2).SetPosition(FVector());
        // The target is set to the same place as the hero, so that he does not walk off before he
        // has taken the flag.
        client.HeroOf(2).SetTargetPosition(FVector());
    });
    match->Run(20);
    Run(0.1);
    ASSERT_EQ(flag.CarryingEntity(), &Hero(2));
    EXPECT_TRUE(BubbleOf(&Hero(2))) << "though he is no team mate";
    // These are the user's own hero and the carrier; the flag has no bubble of its own any more.
    EXPECT_EQ(Bubbles().size(), 2u);
    // The new views come after the flag was taken, so the bubble must follow from the state of the
    // match and not from the moment of pickup.
    RemakeViews();
    EXPECT_TRUE(BubbleOf(&Hero(2))) << "after a pause as before";
    scope->Get<TeamOffscreenOverlayManager>().LeaveOutObjectives();
    Run(0.1);
    EXPECT_FALSE(BubbleOf(&Hero(2))) << "a lesson points at him";
}

}  // namespace
}  // namespace grindle
