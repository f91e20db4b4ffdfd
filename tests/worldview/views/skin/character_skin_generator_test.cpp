/*
 * Checks how models of heroes and loose gear are put together, coloured, given back and reused.
 * Some tests look at the heroes of a running match; others call CreateSkin themselves with a
 * LoadedSkinSet, which holds the result until ReturnSkinToPool. Creation is answered through a
 * callback, so steps are run before the set is read. Content and prototypes are changed before
 * Start, and what goes back to the pool must carry nothing over to its next wearer.
 */
#include "gameui/heroes/character_skin_generator.h"

#include <algorithm>

#include "config/gameplay/entities.h"
#include "config/gameplay/gear.h"
#include "config/meta/cards.h"
#include "worldview/views/skin/hero_clothes.h"
#include "worldview/views/skin/skin_fixture.h"

namespace grindle {
namespace {

using CreateRequest = CharacterSkinGenerator::CreateRequest;

class SkinGeneratorTest : public SkinTest {
  protected:
    // The gear that the tests name is added to the assets ahead of Start, whichever of it a test
    // then uses.
    SkinGeneratorTest() {
        for (const char* id : {"gear/hammer", "gear/crossbow", "gear/quiver", "gear/sling"}) {
            assets.emplace_back(id);
        }
    }
    // Hides the Start of the base, so that the generator is fetched once the scope exists. Before
    // this call it is null.
    void Start() {
        SkinTest::Start();
        generator = &scope->Get<CharacterSkinGenerator>();
    }
    // The weapons that are seen, and where: "sling@bn_weapon_r".
    static std::string Weapons(const SceneObject& model) {
        std::vector<SkinnedMeshRenderer*> seen;
        model.FindAll(seen);
        std::string text;
        for (const SkinnedMeshRenderer* each : seen) {
            // The renderer on the model itself is the body, not a weapon. The rest are listed in
            // the order found, each followed by a blank, which is why the expected texts end with
            // one.
            if (&each->Object() == &model) continue;
            text += each->Object().name + "@" + each->Object().Parent()->name + " ";
        }
        return text;
    }

    CharacterSkinGenerator* generator = nullptr;
};

TEST_F(SkinGeneratorTest, HeroesCarryTheirGear) {
    GearTemplate& gear = content.Gear();
    gear.rightWeaponPrototype_id = "gear/sling";
    gear.backpackPrototype_id = "gear/quiver";
    Start();
    // The seeds are set by neither field above; they come along with the gear and have a place of
    // their own.
    EXPECT_EQ(Weapons(ModelOf(1)), "sling@bn_weapon_r quiver@Spine_jnt seeds@bn_hips ");
    // The pause is taken and let go at once. Afterwards the model must wear the same pieces, none
    // lost and none twice.
    scope->Get<WorldView>().Pause()->Release();
    Run(3);
    EXPECT_EQ(Weapons(ModelOf(2)), "sling@bn_weapon_r quiver@Spine_jnt seeds@bn_hips ") << "again";
}

TEST_F(SkinGeneratorTest, CardsChangeTheWeaponThatTheyHave) {
    GearTemplate& gear = content.Gear();
    gear.slot = GearSlot::Weapon1;
    gear.rightWeaponPrototype_id = "gear/crossbow";
    content.config.characterCards[0]->leftWeaponPrototype_id = "gear/hammer";
    Start();
    // The card fills the left hand while the right one keeps what the gear put there.
    EXPECT_EQ(Weapons(ModelOf(1)), "hammer@bn_weapon_l crossbow@bn_weapon_r ");
}

TEST_F(SkinGeneratorTest, GearThatIsGivenBackForgetsItsWearer) {
    content.Gear().rightWeaponPrototype_id = "gear/crossbow";
    // The mesh asks for a bone that the piece itself lacks, so while worn it has to be moved by
    // the skeleton of the hero.
    prototypes.Find("gear/crossbow")->Get<SkinnedMeshRenderer>()->mesh =
        std::make_shared<Mesh>(std::vector<MeshVertex>(3), std::vector<uint16_t>{0, 1, 2},
                               std::vector<std::string>{"bn_weapon_r"});  // a bone that it has not
    Start();
    LoadedSkinSet set;
    const GearTemplate& worn = *match->config->GetGearById(TestContent::kGear);
    const EntityTemplate& hero = *match->config->GetEntityById(TestContent::kHero);
    generator->CreateSkin({.heroTemplate = &hero, .gears = {&worn}}, set, [](SceneObject*) {});
    Run(3);
    const SceneObject& piece = *set.GetSkinsFromGear(&worn)->at(0).Get();
    const auto movesWithIt = [&] {
        return piece.Get<SkinnedMeshRenderer>()->bones[0].object == &piece;
    };
    EXPECT_FALSE(movesWithIt());
    generator->ReturnSkinToPool(set);
    // Back in the pool, the bone must refer to the piece again, or it would still point into a
    // model that may be gone or worn by another.
    EXPECT_TRUE(movesWithIt());
}

TEST_F(SkinGeneratorTest, ASkinKeepsItsOwnColour) {
    GearTemplate& gear = content.Gear();
    gear.skinPrototype_id = "heroes/bruiser";
    gear.skinTintColor = "00FF00";
    Start();
    Run(2);
    // Hex 00FF00 is full green, so (0, 1, 0). Hero 2 is the enemy, whose body would otherwise be
    // the one to show a team's colour.
    EXPECT_EQ(BodyOf(2).material->colour, Colour(0, 1, 0));
}

TEST_F(SkinGeneratorTest, WhoIsShownAgainWearsNoTeamsColour) {
    Start();
    LoadedSkinSet set;
    const CreateRequest request{.heroTemplate = match->config->GetEntityById(TestContent::kHero)};
    const auto show = [&] {
        generator->CreateSkin(request, set, [](SceneObject*) {});
        Run(3);
        return set.MainSkin.Get();
    };
    SceneObject* model = show();
    const Colour made = model->Get<SkinnedMeshRenderer>()->material->colour;
    // Paints over the model as the views do for teams, before it goes back to the pool.
    PaintClothes(model, Colour(1, 0.5f, 0));
    generator->ReturnSkinToPool(set);
    // The check of the colour means something only if the pool hands out the very same model, so
    // the test stops here if it does not.
    ASSERT_EQ(show(), model) << "out of the pool";
    EXPECT_EQ(model->Get<SkinnedMeshRenderer>()->material->colour, made);
}

TEST_F(SkinGeneratorTest, FacesAreMadeForWhoIsNear) {
    Start();
    for (const auto& [level, hasFace] :
         {std::pair(SkinDetailLevel::HD, true), {SkinDetailLevel::NORMAL, false}}) {
        LoadedSkinSet set;
        generator->CreateSkin({.heroTemplate = match->config->GetEntityById(TestContent::kHero),
                               .detailLevel = level},
                              set, [](SceneObject*) {});
        Run(3);
        const auto& bones = set.MainSkin->Get<SkinnedMeshRenderer>()->mesh->Bones();
        // The bone of the laugh stands for the face: found exactly once in the detailed mesh and
        // not at all in the normal one, as true and false count as 1 and 0.
        EXPECT_EQ(std::ranges::count(bones, "bn_laugh"), hasFace);
        generator->ReturnSkinToPool(set);
    }
}

TEST_F(SkinGeneratorTest, OnlyTheLastRequestShows) {
    content.AddEntity<CharacterEntityTemplate>(50).prototype_id = "heroes/bruiser";
    for (const auto& [id, weapon] : {std::pair(51, "gear/hammer"), {52, "gear/crossbow"}}) {
        GearTemplate gear;
        gear.id = static_cast<uint32_t>(id);
        gear.rightWeaponPrototype_id = weapon;
        content.config.gears.emplace_back(std::move(gear));
    }
    Start();
    LoadedSkinSet set;
    std::vector<const SceneObject*> answers;
    // All requests go into the same set, which makes a later one replace an earlier one that is
    // still under way.
    const auto ask = [&](const CreateRequest& request) {
        generator->CreateSkin(request, set,
                              [&](const SceneObject* model) { answers.push_back(model); });
    };
    ask({.heroTemplate = match->config->GetEntityById(50)});
    ask({.heroTemplate = match->config->GetEntityById(TestContent::kHero)});
    Run(3);
    // Each request gets an answer, the overtaken one a null, so callers must expect it. Their
    // order is not fixed by the order of asking: here the model comes first, below the null does.
    EXPECT_EQ(answers, std::vector<const SceneObject*>({set.MainSkin.Get(), nullptr}));

    // Weapons alone are asked for, one after the other: what comes for the first must not join the
    // second.
    answers.clear();
    ask({.gears = {match->config->GetGearById(51)}});
    ask({.gears = {match->config->GetGearById(52)}});
    Run(3);
    ASSERT_EQ(answers.size(), 2u);
    EXPECT_FALSE(answers[0]);
    EXPECT_EQ(Weapons(*answers[1]), "crossbow@Gear ");

    ask({.heroTemplate = match->config->GetEntityById(50)});
    // Given back before the model has arrived. What arrives later must not fill the set, or nobody
    // would return it.
    generator->ReturnSkinToPool(set);
    Run(3);
    EXPECT_FALSE(set.MainSkin);
}

TEST_F(SkinGeneratorTest, PicturesShowWhatBelongsToAWeapon) {
    content.Gear().rightWeaponPrototype_id = "gear/sling";
    Start();
    LoadedSkinSet set;
    const GearTemplate& gear = *match->config->GetGearById(TestContent::kGear);
    generator->CreateSkin({.gears = {&gear}}, set, [](const SceneObject* model) {
        // Done in the callback, when the pieces have just been put together. Of this gear only the
        // sling itself is then seen, and the set lists a single piece for it.
        CharacterSkinGenerator::PrepareWeaponComponents(*model, false);
    });
    Run(2);
    EXPECT_EQ(Weapons(*set.MainSkin.Get()), "sling@sling ");
    EXPECT_EQ(set.GetSkinsFromGear(&gear)->size(), 1u);
    generator->ReturnSkinToPool(set);
}

}  // namespace
}  // namespace grindle
