/*
 * Checks which colours reach lines and particles when sides, entities or targets are set on the
 * team colour components. The tests start a match, build an object through Paint, change the
 * component or the user's team, then run a frame and compare colours by name. The fixture
 * remembers the line and particles of the latest Paint, and the checks read those. Team colours
 * are relative to the user: his own side is blue and the other red, whatever their numbers. The
 * last test paints the lines of a level by the side of a border on which they lie.
 */
#include "engine/render/stage/world_sprites.h"
#include "simulation/players/world_players.h"
#include "worldview/views/colour/auto_team_tint_assigner.h"
#include "worldview/views/colour/entity_view_team_color.h"
#include "worldview/views/colour/manual_team_color.h"
#include "worldview/views/view_fixture.h"

namespace grindle {
namespace {

class TeamColorTest : public ViewTest {
  protected:
    // Makes a component that paints, with a line and particles, which are white.
    template <class T>
    T& Paint() {
        // The renderers and tinted particles are listed before Inject, so the component has its
        // targets when its dependencies arrive. Each call replaces line and particles, so after a
        // second Paint they belong to the second object.
        SceneObject& object = engine.Create("painted", root);
        auto& colours = object.Add<T>();
        line = &object.Add<LineRenderer>();
        particles = &object.Add<ParticleSystem>();
        colours.renderers = {line};
        colours.tintParticles = {&object.Add<TintParticle>()};
        colours.tintParticles[0]->ParticleEffects.emplace_back().system = particles;
        scope->Inject(object);
        return colours;
    }
    static std::string NameOf(const Colour& colour) {
        // A transparent colour is named after its opaque self, so half-transparent blue is "faded
        // blue". Grey is whatever matches none of the three known colours, mixtures included.
        if (colour.a < 1) return "faded " + NameOf(colour.WithAlpha(1));
        if (colour == Colour()) return "white";
        if (colour == WorldScenoHooks::DEFAULT_BLUE) return "blue";
        if (colour == WorldScenoHooks::DEFAULT_RED) return "red";
        return "grey";
    }
    std::string Seen() {
        // The frame comes first because the components paint during frames; a colour read straight
        // after setting a field would be the old one.
        engine.RunFrame(0.01);
        return NameOf(line->ink.colour) + " " + NameOf(particles->style.startColour);
    }
    void JoinTeam(int team) {
        // Client 0 is the one whose screen is tested, so its own user changes sides.
        WorldPlayers& players = *(*match)[0].world.Players;
        players.ForceSetTeam(*players.User(), team);
    }

    LineRenderer* line = nullptr;
    ParticleSystem* particles = nullptr;
};

TEST_F(TeamColorTest, FollowsTheTeamAsTheUserSeesIt) {
    Start();
    AutoTeamColor& colours = Paint<AutoTeamColor>();
    JoinTeam(1);
    EXPECT_EQ(Seen(), "grey grey");
    const struct {
        int team;
        bool invert;
        int userTeam;
        const char* seen;
    } cases[] = {
        {1, false, 1, "blue blue"},  {2, false, 1, "red red"},  {2, false, 2, "blue blue"},
        {-1, false, 2, "blue blue"}, {2, true, 1, "blue blue"}, {0, false, 1, "grey grey"},
    };
    // The same component goes through the cases without being made anew, so each row also shows
    // that the previous colour is replaced. Team 2 is red to a user of team 1 and blue to one of
    // team 2; Invert turns that red into blue, -1 comes out blue and 0 grey.
    for (const auto& test : cases) {
        colours.Team = test.team;
        colours.Invert = test.invert;
        JoinTeam(test.userTeam);
        EXPECT_EQ(Seen(), test.seen) << test.team << test.invert << test.userTeam;
    }
    // Things that are not to be painted keep their colour, and particles get their own back.
    colours.tintAllyTeam = false;
    // The user is still in team 1 from the last case, so team 1 would be blue if allies were
    // tinted. Instead the line keeps the grey of that case and the particles return to white.
    colours.Team = 1;
    EXPECT_EQ(Seen(), "grey white");
}

TEST_F(TeamColorTest, AnEntitysColourIsKnownBeforeItIsSeen) {
    Start();
    auto& colours = Paint<EntityViewTeamColor>();
    SceneObject& later = engine.Create("later", &colours.Object());
    // Objects in this list stay hidden from OnPoolAwake until a colour has been set, so nobody
    // sees them in the colour of the previous owner.
    colours.EnableAfterSetColor = {&later};
    colours.OnPoolAwake();
    EXPECT_FALSE(later.ActiveSelf());
    colours.SetEntityView(ViewOf(Hero(2)));
    EXPECT_EQ(Seen(), "red red");
    EXPECT_TRUE(later.ActiveSelf());
    colours.OnPoolSleep();
    colours.OnPoolAwake();
    EXPECT_FALSE(later.ActiveSelf());
    EXPECT_EQ(Seen(), "grey grey") << "the next one is nobody's";
    EXPECT_TRUE(later.ActiveSelf());
}

TEST_F(TeamColorTest, FadesThroughNothingToTheNextColour) {
    Start();
    auto& colours = Paint<ManualTeamColor>();
    const auto after = [&](double seconds) {
        engine.RunFrame(seconds);
        return NameOf(line->ink.colour);
    };
    EXPECT_EQ(after(1), "white");
    colours.LerpToColorViaAlpha(Hero(1).Team(), 1);
    // The fade lasts one second and changes colour while transparent: 0.4 s in, the old colour is
    // fading out; at 0.7 s the new one is fading in; at 1.1 s it is opaque.
    EXPECT_EQ(after(0.4), "faded grey");
    EXPECT_EQ(after(0.3), "faded blue");
    EXPECT_EQ(after(0.4), "blue");
    colours.LerpToColorViaAlpha(Hero(2).Team(), 1);
    EXPECT_EQ(after(0.4), "faded blue");
    EXPECT_EQ(after(0.7), "red");
}

TEST_F(TeamColorTest, ALevelIsPaintedByItsSides) {
    Start();
    SceneObject& level = engine.Create("level", root);
    std::vector<LineRenderer*> lines;
    // With the border at 5, the lines at 4 and exactly 5 go to the first colour and 5.001 to the
    // second: the border itself belongs to the first side.
    for (const float x : {4.0f, 5.0f, 5.001f}) {
        SceneObject& object = engine.Create("line", &level);
        object.transform.SetPosition({x, 0, 0});
        object.Add<AutoTeamTintAssignee>();
        lines.push_back(&object.Add<LineRenderer>());
    }
    AutoTeamColor& ours = Paint<AutoTeamColor>();
    AutoTeamColor& theirs = Paint<AutoTeamColor>();
    SceneObject& object = engine.Create("assigner", root);
    // The object sleeps while the assigner gets its border, level and colours, so that it wakes
    // with all of them set.
    object.SetActive(false);
    auto& assigner = object.Add<AutoTeamTintAssigner>();
    assigner.worldcentreX = 5;
    assigner.teamTintObjectRoot = &level;
    assigner.teamColors = {&ours, &theirs};
    object.SetActive(true);
    ours.Team = 1;
    theirs.Team = 2;
    JoinTeam(1);
    engine.RunFrame(0.01);
    EXPECT_EQ(NameOf(lines[0]->ink.colour), "blue");
    EXPECT_EQ(NameOf(lines[1]->ink.colour), "blue");
    EXPECT_EQ(NameOf(lines[2]->ink.colour), "red");
}

}  // namespace
}  // namespace grindle
