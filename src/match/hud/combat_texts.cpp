/*
 * Collects damage, healing and effect words around the user's hero and draws them as short-lived
 * texts in the world. Signals from the simulation add entries to texts_ through Show or
 * OnEffectAdded. Update reconnects those signals when the hero changes, lets at most one waiting
 * hit be heard and drops texts that have had their second. Draw changes nothing: it derives place,
 * size and alpha from the age of each text in game time. Numbers fly along a path fixed at their
 * birth, while words stay with their target.
 */
#include "match/hud/combat_texts.h"

#include <algorithm>
#include <cmath>
#include <glm/geometric.hpp>

#include "config/gameplay/abilities.h"
#include "config/gameplay/effects.h"
#include "config/root/game_config.h"
#include "config/rules/ui_measures.h"
#include "engine/frame/engine.h"
#include "engine/render/colour_text.h"
#include "engine/tweens/ease.h"
#include "foundation/text/number_text.h"
#include "match/hud/hud_page.h"
#include "match/runtime/world_sceno_hooks.h"
#include "match/runtime/world_view_utils.h"
#include "simulation/combat/cast_data.h"
#include "simulation/combat/entity_abilities.h"
#include "simulation/core/world.h"
#include "simulation/core/world_setup.h"
#include "simulation/effects/effect_group.h"
#include "simulation/entities/entity_position.h"
#include "simulation/entities/world_entities.h"
#include "simulation/players/world_player.h"

namespace grindle {

namespace {

constexpr size_t kMostTexts = 10;
constexpr double kSeconds = 1;
constexpr double kFadesAfter = 0.5;
// Counted from the first hit of a number, not the latest. Hits at 0, 0.15 and 0.3 s give two
// numbers: the second joins the first, the third begins anew.
constexpr double kMergeSeconds = 0.2;
constexpr float kHeight = 1.5f;

const UIInGameTemplate& Screens(const GameWorld& world) {
    return OrDefault(world.Setup.Config.uiInGame);
}

}  // namespace

// Members are initialised in the order of their declaration, so look_ must stay declared before
// cellSize_, which is computed from it. The effect signal stays connected for the life of the
// object; the damage signals wait for FollowHero.
CombatTexts::CombatTexts(GameWorld& world, const WorldScenoHooks& hooks, Engine& engine)
    : world_(world),
      hooks_(hooks),
      engine_(engine),
      look_(OrDefault(Screens(world).overlay)),
      feedback_(OrDefault(Screens(world).feedback)),
      cellSize_(GetCombatTextCellSize(look_)),
      effects_(world.Entities->EffectAdded, Bind<&CombatTexts::OnEffectAdded>(this)) {}

// --- What happens in the match

void CombatTexts::FollowHero() {
    Entity* hero = hooks_.UserEntity();
    // Runs on each Update, so the same hero must return here, or the signals would be connected
    // again every frame.
    if (hero == hero_) return;
    hero_ = hero;
    // The old hero's signals go first, so that without a new hero nothing more is noted.
    received_.Disconnect();
    produced_.Disconnect();
    childProduced_.Disconnect();
    if (!hero) return;
    EntityAbilities& abilities = *hero->Abilities;
    const auto onProduced = Bind<&CombatTexts::OnProducedDamage>(this);
    received_ = Connection(abilities.PostReceiveDamage, Bind<&CombatTexts::OnReceivedDamage>(this));
    produced_ = Connection(abilities.PostProducedDamage, onProduced);
    childProduced_ = Connection(abilities.ChildPostProducedDamage, onProduced);
}

void CombatTexts::OnReceivedDamage(CastData& cast, CastDataTarget& target) {
    Show(cast, target, true);
}

void CombatTexts::OnProducedDamage(CastData& cast, CastDataTarget& target) {
    // A cast that hits its own producer is left out here. When that is the hero, OnReceivedDamage
    // already shows the hit.
    if (target.Target == cast.Producer) return;
    Show(cast, target, false);
    // Counted apart from the texts: a hit that is merged, hidden or finds no room for its text is
    // still heard. Healing is not, being below 0.
    if (target.ReceivedDamage > 0) ++pings_;
}

void CombatTexts::OnEffectAdded(EffectGroup& group) {
    const std::string& words = group.Effect.displayText;
    if (words.empty() || !group.Cast || !group.Cast->Producer || !hero_) return;
    const auto hitsHero = [&](const CastDataTarget& target) { return target.Target == hero_; };
    const auto& targets = group.Cast->Targets;
    Entity* place = nullptr;
    // Words of the hero's own cast stand at its first target, those of a foreign cast at the hero
    // if it is among the targets. Effects between others show nothing.
    if (group.Cast->Producer->Owner.GetEntity() == hero_) {
        place = group.Cast->FirstTarget();
    } else if (std::any_of(targets.begin(), targets.end(), hitsHero)) {
        place = hero_;
    }
    CombatText* text = place ? Add(*place) : nullptr;
    if (!text) return;
    text->words = words;
    text->colour = GetColorFromHexString(look_.combatTextString);
}

void CombatTexts::Show(const CastData& cast, const CastDataTarget& hit, bool receiving) {
    const AbilityOutputDamage* damage = cast.Output ? cast.Output->damage.Get() : nullptr;
    if (damage && damage->displayMode == DamageDisplayMode::Hide) return;
    // Raw damage strictly between -1 and 1 gets no text; exactly 1 or -1 does. The test uses the
    // raw amount, though the number shown is received plus overflowing damage.
    if (hit.RawProducedDamage < FixedNumber::One && hit.RawProducedDamage > -FixedNumber::One) {
        return;
    }
    if (Merge(hit)) return;
    CombatText* text = Add(*hit.Target);
    if (!text) return;
    text->value = (hit.ReceivedDamage + hit.OverflowDamage).FloatValue();
    text->colour = GetColorFromHexString(text->value < 0 ? look_.combatTextHealDamage
                                         : receiving     ? look_.combatTextReceiveDamage
                                                         : look_.combatTextDamage);
    // Must come after the value is set, since its sign decides whether the text rises as healing.
    SetMotion(*text, cast, receiving);
}

bool CombatTexts::Merge(const CastDataTarget& hit) {
    const auto fits = [&](const CombatText& text) {
        // Only a number on the same target with the same sign takes the hit, so healing never eats
        // into damage. The colour, path and birth of the first hit stay, and the sum vanishes when
        // the first hit would have.
        return text.target == hit.Target && text.words.empty() &&
               engine_.time.game - text.born <= kMergeSeconds &&
               (text.value < 0) == (hit.ReceivedDamage < 0);
    };
    const auto text = std::find_if(texts_.begin(), texts_.end(), fits);
    if (text == texts_.end()) return false;
    text->value += (hit.ReceivedDamage + hit.OverflowDamage).FloatValue();
    return true;
}

// --- Where they stand and fly

CombatTexts::CombatText* CombatTexts::Add(Entity& target) {
    // A new text is dropped when the list is full; those in flight are never cut short for it.
    if (texts_.size() >= kMostTexts) return nullptr;
    const glm::vec3 place = WorldViewUtils::ToVector3XZ(target.Position());
    // The conversion to int cuts off the fraction: with cells of 0.5, x = 1.3 gives 2.6, so cell
    // 2, whose corner lies at 1.0.
    const glm::ivec2 wanted(place.x / cellSize_, place.z / cellSize_);
    CombatText text{.target = target, .cell = FindFreeCell(wanted), .born = engine_.time.game};
    // Without a free cell the text starts at the wanted one but keeps its own cell empty, so it
    // blocks no place for later texts.
    const glm::vec2 corner = glm::vec2(text.cell.value_or(wanted)) * cellSize_;
    text.start = {corner.x, kHeight, corner.y};
    texts_.push_back(std::move(text));
    // Valid only until texts_ next grows or shrinks, so callers fill in the text at once and do
    // not keep the pointer.
    return &texts_.back();
}

// Nearest squares first. Where all is full, texts overlap.
std::optional<glm::ivec2> CombatTexts::FindFreeCell(glm::ivec2 wanted) const {
    const auto isFree = [&](glm::ivec2 cell) {
        const auto holds = [&](const CombatText& text) { return text.cell == cell; };
        return std::none_of(texts_.begin(), texts_.end(), holds);
    };
    // Ring 0 is the wanted cell alone, and ring 2 reaches 25 cells. Around (4, 7), ring 1 begins
    // at (5, 8), because the offset is subtracted.
    for (int ring = 0; ring <= look_.combatTextFindIterations; ++ring) {
        for (int x = -ring; x <= ring; ++x) {
            for (int y = -ring; y <= ring; ++y) {
                const glm::ivec2 cell = wanted - glm::ivec2(x, y);
                if (isFree(cell)) return cell;
            }
        }
    }
    return {};
}

// What the hero suffers sinks below it, healing rises, and what it deals flies away from it or from
// the middle of the blast.
void CombatTexts::SetMotion(CombatText& text, const CastData& cast, bool receiving) {
    constexpr float kAside = 0.3f;
    constexpr float kTurn = 10;  // degrees
    text.start += glm::vec3(Random(kAside), 0, Random(kAside));
    // The way is the whole distance covered in a lifetime, not a speed: healing ends 1.5 above its
    // start.
    text.way = {0, 1.5f, 0};
    if (text.value < 0) return;
    if (receiving) {
        // From the usual height of 1.5 the number begins at -1.5 and sinks to -2.5.
        text.start.y -= 3;
        text.way = {0, -1, 0};
        return;
    }
    const bool isBlast = cast.Ability && cast.Ability->aimingType == AimingType::Area;
    const FVector from = isBlast ? cast.TargetPosition : cast.Producer->Position();
    const glm::vec3 away = WorldViewUtils::ToVector3XZ(text.target->Position() - from);
    // With both at the same spot there is no direction to normalise, and the number simply rises.
    if (glm::length(away) == 0) return;
    // One unit long, turned by up to 10 degrees to either side about the vertical axis, so that
    // repeated hits spread out.
    text.way =
        glm::angleAxis(glm::radians(Random(kTurn)), glm::vec3(0, 1, 0)) * glm::normalize(away);
    text.start += text.way * 0.25f;
}

float CombatTexts::Random(float most) {
    return std::uniform_real_distribution<float>(-most, most)(random_);
}

// --- Each picture

void CombatTexts::Update() {
    FollowHero();
    PlayPings();
    const double now = engine_.time.game;
    std::erase_if(texts_, [&](const CombatText& text) { return now - text.born >= kSeconds; });
}

void CombatTexts::Draw(const HudPage& page) const {
    for (const CombatText& text : texts_) DrawText(page, text);
}

void CombatTexts::DrawText(const HudPage& page, const CombatText& text) const {
    const double age = engine_.time.game - text.born;
    // Fast at first, then slower: after half a second the text has covered three quarters of its
    // way.
    const auto moved = static_cast<float>(Eased(Ease::OutQuad, age / kSeconds));
    // Stays 0 for the first half second, then runs to 1. At an age of 0.75 s it is 0.5, which the
    // cubic turns into 0.125, so alpha is still 0.875.
    const double fading = std::max(0.0, age - kFadesAfter) / (kSeconds - kFadesAfter);
    const Colour colour =
        text.colour.WithAlpha(1 - static_cast<float>(Eased(Ease::InCubic, fading)));
    const float size = static_cast<float>(GetDamageFontSize(feedback_, text.value));
    if (text.words.empty()) {
        page.Centred(AddCommasToFloat(std::abs(text.value)),
                     page.Find(text.start + text.way * moved), size, colour);
        return;
    }
    // Looked up anew in each picture, so words move along with the target; start and way are not
    // used for them.
    const FVector place = text.target->Positioning->ViewPredictedPosition;
    page.Centred(text.words, page.Find(WorldViewUtils::ToVector3XZ(place)), size, colour);
}

// No two hits at once: they would only be louder.
void CombatTexts::PlayPings() {
    if (pings_ == 0 || nextPing_ >= engine_.time.game) return;
    if (!feedback_.hitPingSound.empty()) engine_.audio.Post(feedback_.hitPingSound);
    nextPing_ += static_cast<double>(feedback_.hitPingMinTimeSpacing);
    --pings_;
}

}  // namespace grindle
