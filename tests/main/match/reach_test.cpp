// Whoever is as far away as an aiming line goes is seen, and hit.
#include <gtest/gtest.h>

#include <set>
#include <string>
#include <vector>

#include "config/gameplay/abilities.h"
#include "config/root/game_config_cache.h"
#include "main/support/shooting_range.h"
#include "main/support/weapon_button.h"
#include "match/controls/hero_actions.h"
#include "simulation/combat/entity_ultimate_charge.h"
#include "simulation/entities/entity_character_input.h"
#include "worldview/views/world_view_utils.h"

namespace grindle {
namespace {

using Kind = WindowEvent::Kind;

// One way to hold the game: the size of the window in pixels, how dense they are, and whether
// thumbs or a mouse do the aiming. The density sets how far a thumb is dragged.
struct Hands {
    const char* name;
    glm::ivec2 window;
    float dpi;
    bool areThumbs;
};
// The shapes matter more than the sizes, since a low or a narrow picture shows less in one
// direction. The upright ones are the three devices above them, turned by a quarter.
constexpr Hands kHands[] = {{"mouse", {1280, 720}, 96, false},
                            {"mouse, very wide", {2560, 1080}, 96, false},
                            {"mouse, low", {1280, 1024}, 96, false},
                            {"thumbs, phone", {2400, 1080}, 400, true},
                            {"thumbs, small phone", {1280, 720}, 290, true},
                            {"thumbs, tablet", {2048, 1536}, 264, true},
                            {"thumbs, phone upright", {1080, 2400}, 400, true},
                            {"thumbs, small phone upright", {720, 1280}, 290, true},
                            {"thumbs, tablet upright", {1536, 2048}, 264, true}};

// A range for one weapon and one way to hold the game. A try calls Place, Aim and LetGo in this
// order, as Aim looks for the target that Place has put down, and LetGo lifts the finger where Aim
// has left it. The Hands are kept by reference and have to outlive the range.
class Range : public ShootingRange {
  public:
    Range(const char* weapon, const Hands& hands)
        : ShootingRange(weapon, hands.window, hands.dpi), hands_(hands) {
        // The config is read-only for the game, so the const is cast away. Abilities without a
        // cooldown stay as they are.
        auto& data = const_cast<GameConfig&>(config.Game.Data());
        for (auto& ability : data.abilities) {  // the test has no time
            if (ability->cooldown) ability->cooldown->value3dp = 300;
        }
        // A touch at the left edge tells the game that it is played with thumbs. Drag needs this
        // to have happened, as it looks for the buttons on the glass.
        if (hands.areThumbs) Tap({1, hands.window.y / 2}, WindowEvent::kFirstFinger);
    }

    HeroActions& Actions() { return match->Services().Get<HeroActions>(); }
    // Places the target as far away as that weapon's line goes.
    void Place(WeaponTypeAssignment weapon, FVector way) {
        reach_ = Actions().RangeOf(weapon);
        // Target and hero stand on opposite sides of the origin, each half the reach away: with a
        // reach of 8 they are at 4 and -4. The middle thus stays in place for all directions.
        straw->SetPosition(way * (reach_ / 2));
        straw->SetTargetPosition(way * (reach_ / 2));
        PutHero(-way * (reach_ / 2));
    }
    bool SeesTarget() {
        const glm::vec2 pixel = PixelOf(straw->Position(), 0);
        const glm::vec2 screen = engine.stage.screen.size;
        return pixel.x >= 0 && pixel.y >= 0 && pixel.x <= screen.x && pixel.y <= screen.y;
    }
    void Aim(WeaponTypeAssignment weapon, FVector way) {
        if (hands_.areThumbs) return Drag(weapon, way);
        // The mouse moves first and gets a second for the camera to settle. The pixel of the
        // target is then worked out again, as it may have shifted with the camera. The height of 1
        // aims above the ground on which the target stands.
        Point(Kind::PointerMove, PixelOf(straw->Position(), 1));
        Run(1);
        Point(Kind::PointerDown, PixelOf(straw->Position(), 1), ButtonFor(weapon));
        Run(0.6);
    }
    void LetGo(WeaponTypeAssignment weapon) {
        if (hands_.areThumbs) {
            Point(Kind::PointerUp, finger_, WindowEvent::kFirstFinger);
        } else {
            Point(Kind::PointerUp, engine.input.MousePosition(), ButtonFor(weapon));
        }
        // Leaves time for the shot to arrive and for the weapon to be ready for the next try.
        Run(1.6);
    }

  private:
    void Tap(glm::vec2 pixel, int64_t pointer) {
        Point(Kind::PointerDown, pixel, pointer);
        Run(0.05);
        Point(Kind::PointerUp, pixel, pointer);
        Run(0.05);
    }
    static int ButtonFor(WeaponTypeAssignment weapon) {
        return weapon == WeaponTypeAssignment::Secondary ? 1 : 0;
    }
    glm::vec2 PixelOf(FVector place, float height) {
        const glm::vec3 point = WorldViewUtils::ToVector3XZ(place) + glm::vec3(0, height, 0);
        return glm::vec2(engine.stage.MainCamera()->GetView().ToScreen(point));
    }
    // Drags from the middle of the button as far as the glass goes.
    void Drag(WeaponTypeAssignment weapon, FVector way) {
        finger_ = MiddleOfButton(*Find<ButtonsControlUI>(), weapon);
        Point(Kind::PointerDown, finger_, WindowEvent::kFirstFinger);
        Run(0.1);
        const glm::vec2 screen = engine.stage.screen.size;
        const View view = engine.stage.MainCamera()->GetView();
        // A direction on the ground looks different on the glass, depending on the camera. So two
        // points on the ground, the one in the middle of the picture and one a step ahead, are
        // projected, and the line between them is the way to drag. The ray through the middle has
        // to hit the ground.
        const glm::vec3 middle = *view.ThroughScreen(screen / 2.0f).Hit({0, 0, 0}, {0, 1, 0});
        const glm::vec3 ahead = middle + WorldViewUtils::ToVector3XZ(way);
        const glm::vec2 direction =
            glm::normalize(glm::vec2(view.ToScreen(ahead)) - glm::vec2(view.ToScreen(middle)));
        // The goal is one inch away, as the density is the number of pixels in an inch. The finger
        // goes there pixel by pixel and stops at the edge: on a phone with 400 dpi it makes about
        // 400 steps, or fewer if the button is close to the edge.
        const glm::vec2 goal = finger_ + direction * hands_.dpi;
        while (glm::distance(finger_, goal) > 1) {
            const glm::vec2 next = finger_ + direction;
            if (glm::clamp(next, glm::vec2(0), screen) != next) break;
            finger_ = next;
        }
        Point(Kind::PointerMove, finger_, WindowEvent::kFirstFinger);
        Run(1);
    }

    const Hands& hands_;
    FixedNumber reach_;
    glm::vec2 finger_{0};
};

// Tries a weapon, or the ultimate: that of some heroes stands in for the weapon that one would use.
void Try(Range& range, WeaponTypeAssignment weapon, bool isUltimate, FVector way) {
    EntityUltimateCharge& ultimate = *range.Hero().UltimateCharge;
    if (isUltimate) {
        ultimate.SetCharge(ultimate.MaxCharge());
        range.Actions().Use(WeaponTypeAssignment::StartUltimate);
        range.Run(0.8);
    }
    // An ultimate that takes the place of the other weapon, or of none, is not tried here. One
    // that replaces the secondary weapon has its turn when that weapon is passed.
    if (isUltimate && ultimate.ActiveWeaponReplaceFrom() != weapon) return;
    const AbilityTemplate& ability = *range.Actions().GetAbility(weapon);
    // An ability without any damage entry is still expected to hit. Only one whose least damage is
    // zero or below is let off, and is just checked for being seen.
    const bool hurts = !ability.output->damage || ability.output->damage->damageMin->value3dp > 0;
    range.Place(weapon, way);
    // Set back just before aiming, so that hits from earlier tries do not count for this one.
    range.counter.hits = 0;
    range.Aim(weapon, way);
    EXPECT_TRUE(range.SeesTarget())
        << "AbilityTemplate " << ability.id << ".distance is longer than the picture";
    range.LetGo(weapon);
    if (hurts) {
        EXPECT_GT(range.counter.hits, 0)
            << "AbilityTemplate " << ability.id
            << ".output.damage reaches nobody at the end of its .distance";
    }
    // The next try has to begin with the plain weapon again, and its reach.
    ultimate.Deactivate();
}

// The first weapon of each hero.
std::vector<std::string> FirstWeapons() {
    Game game;
    std::set<uint32_t> armed;
    std::vector<std::string> names;
    for (const auto& card : game.config.Game.Data().characterCards) {
        const bool isPlayed = GameConfigCache::IsCharacterVisible(card->entity(), false);
        // The insert succeeds only for the first card of a hero, so later cards of the same one
        // are passed over. The names are copied, as the game with its config ends here.
        if (isPlayed && armed.insert(card->entity()->id).second) names.push_back(card->name);
    }
    return names;
}

TEST(Reach, WhoIsAsFarAwayAsTheLineGoesIsSeenAndHit) {
    constexpr WeaponTypeAssignment kWeapons[] = {WeaponTypeAssignment::Primary,
                                                 WeaponTypeAssignment::Secondary};
    const std::vector<std::string> weapons = FirstWeapons();
    for (const Hands& hands : kHands) {
        SCOPED_TRACE(hands.name);
        for (const std::string& card : weapons) {
            Range range(card.c_str(), hands);
            // Eight directions, as 360 / 45 = 8. All of them share one range, since only the
            // places of hero and target change.
            for (int degrees = 0; degrees < 360; degrees += 45) {
                SCOPED_TRACE(degrees);
                const float angle = glm::radians(static_cast<float>(degrees));
                const FVector way = FVector::FromUnreliable(std::cos(angle), std::sin(angle));
                for (const WeaponTypeAssignment weapon : kWeapons) {
                    Try(range, weapon, false, way);
                    Try(range, weapon, true, way);
                }
            }
        }
    }
}

}  // namespace
}  // namespace grindle
