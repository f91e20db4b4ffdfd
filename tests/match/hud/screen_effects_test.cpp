// What covers the user's screen while something happens to his hero.
#include "config/gameplay/effects.h"
#include "config/gameplay/effects_movement.h"
#include "config/gameplay/entities.h"
#include "config/ui/match.h"
#include "match/hud/level/screen_effects_hud.h"
#include "match/hud/screen/screen_effect_views.h"
#include "match/support/hud_fixture.h"
#include "simulation/effects/entity_effects.h"

namespace grindle {
namespace {

class ScreenEffectsTest : public HudTest {
  protected:
    // The flash and the vignette come from effects in the simulation, so both are put into the
    // content under ids that Give can name. The models are needed because the HUD follows the view
    // of the user's hero.
    ScreenEffectsTest() {
        AddEffect<ScreenFlashEffectTemplate>("flash").color = "FF0000";
        auto& edges = AddEffect<ScreenVignetteEffectTemplate>("smash");
        edges.vignetteType = ScreenEffectVignetteType::Smash;
        edges.colorTint = "FFFFFF";
        auto& overlay = content.config.uiInGame.Make().overlay.Make();
        overlay.flashEffectInTimeSecs = overlay.flashEffectOutTimeSecs = 0.2f;
        content.config.uiInGame->worldspace.Make().levelCharacterEntity_id =
            "match/level_character";
        content.Entity(TestContent::kHero).prototype_id = "heroes/ranger";
        assets = {"match/level_character", "heroes/ranger"};
    }
    template <class Effect>
    Effect& AddEffect(const std::string& id) {
        // Each effect lasts one second and has a single component, which is returned for its own
        // settings. Its type cannot be deduced and has to be named by the caller.
        EffectTemplate& effect = content.AddEffect(id);
        effect.lifeTime = Value(1);
        return TestContent::AddComponent<Effect>(effect);
    }
    void Start() {
        HudTest::Start();
        // The order matters: the hooks are given the view of the hero, which has to exist by then,
        // and only after that is the HUD shown.
        Run(0.3);  // until he has his model
        scope->Get<WorldScenoHooks>().SetUserEntityView(scope->Get<WorldView>().Get(&Hero(1)));
        hud = &Show<ScreenEffectsHud>("hud/screen_effects").Object();
    }
    void Give(int player, const char* effect) {
        match->RunWith([=](TestClient& client) {
            Entity& hero = client.HeroOf(player);
            hero.Effects->Add(*client.setup.Config.GetEffectById(effect), &hero, hero.Modifiers,
                              nullptr);
        });
        // Longer than the 0.2 s in which a flash comes in, so that it is fully there when the test
        // looks.
        Run(0.3);
    }
    // The parts of screen effects that are seen. All end with the hero.
    std::string Seen() const {
        std::string seen;
        // The HUD is held weakly and may be gone with the hero, which counts as nothing seen.
        if (!hud) return seen;
        for (const auto& part : hud->Children()) {
            std::vector<Graphic*> graphics;
            part->FindAll(graphics);
            const bool isSeen = std::ranges::any_of(graphics, [](const Graphic* each) {
                // A part that is still there but almost faded out does not count.
                return each->Running() && each->Alpha() > 0.1f;
            });
            if (isSeen) seen += part->name + " ";
        }
        return seen;
    }

    Weak<SceneObject> hud;
};

TEST_F(ScreenEffectsTest, LastAsLongAsWhatHappensToTheUsersHero) {
    Start();
    Give(2, "flash");
    EXPECT_EQ(Seen(), "") << "it is somebody else's";
    Give(1, "smash");
    EXPECT_EQ(Seen(), "smash ");
    Give(1, "flash");
    EXPECT_EQ(Seen(), "smash flash ");
    // 16 frames are 16 / 15 = 1.07 s, just beyond the lifetime of one second. The second after it
    // lets the views fade out.
    match->Run(16);
    Run(1);
    EXPECT_EQ(Seen(), "");
}

TEST_F(ScreenEffectsTest, HisEndIsSeenOnce) {
    Start();
    match->Kill(1);
    Run(0.3);
    EXPECT_EQ(Seen(), "death ");
    // Run brings no frames of the match, so the hero is still dead. The effect ends by itself and
    // not because he is back.
    Run(2);
    EXPECT_EQ(Seen(), "");
}

}  // namespace
}  // namespace grindle
