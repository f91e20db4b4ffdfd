#include "simulation/players/world_player.h"

#include <algorithm>

#include "config/meta/cards.h"
#include "config/rules/cards.h"
#include "simulation/bots/entity_adaptive_ai.h"
#include "simulation/core/world.h"
#include "simulation/entities/entity.h"
#include "simulation/level/level_rules.h"
#include "simulation/level/world_layout.h"
#include "simulation/spatial/physics_world.h"

namespace grindle {

WorldPlayer::WorldPlayer(GameWorld& world, Box<WorldPlayerTO> playerTO, int uid)
    : FirstUid(uid), StatsTracker(world), ThisLifeStatsTracker(world), world_(world), uid_(uid) {
    records_.push_back(playerTO ? std::move(playerTO) : Box(WorldPlayerTO()));
}

void WorldPlayer::UpdateTO(Box<WorldPlayerTO> playerTO) {
    if (playerTO) records_.push_back(std::move(playerTO));
}

std::string WorldPlayer::GetVersionString() const {
    return grindle::GetVersionString(PlayerTO());
}

WorldPlayerTO WorldPlayer::GetResultTO() const {
    WorldPlayerTO result;
    result.varnel = Varnel();
    result.name = Name();
    result.number = std::max(uid_, 0);
    result.division_id = PlayerTO().division_id;
    result.guildId = GuildId();
    result.playerLevel = PlayerTO().playerLevel;
    result.trophies = PlayerTO().trophies;
    return result;
}

void WorldPlayer::SetEntity(Entity* entity) {
    entity_ = entity;
    HasLostHero = false;
    ThisLifeStatsTracker.Stats.Reset();
    StatsTracker.SetPlayerEntity(entity);
    ThisLifeStatsTracker.SetPlayerEntity(entity);
}

bool WorldPlayer::HasActiveEntity() const {
    return entity_ && entity_->IsAlive();
}

AIController* WorldPlayer::Ai() const {
    return entity_ ? entity_->Ai : nullptr;
}
bool WorldPlayer::HasActiveAi() const {
    const AIController* ai = Ai();
    return ai && ai->IsActive();
}
void WorldPlayer::StartAi(const AiTemplate& bot) {
    AIController* ai = Ai();
    if (!ai) ai = entity_->AddComponent(std::make_unique<EntityAdaptiveAi>());
    ai->Start(bot);
}

void WorldPlayer::SetTakenOverByAi(bool takenOver) {
    const bool before = std::exchange(isTakenOverByAi_, takenOver);
    TakenOverByAi.TryDispatch(before, takenOver);
}

void WorldPlayer::OnPlayerInput() {
    LastPlayerInputTime = world_.Time();
    AwaySince.reset();
}

bool WorldPlayer::ReceivedDedupedInput(uint32_t inputIndex) {
    if (lastReceivedInputIndex_ >= inputIndex) return false;
    lastReceivedInputIndex_ = inputIndex;
    return true;
}

bool WorldPlayer::Plays(const CharacterCardTemplate* card) const {
    return HasActiveEntity() && SpawnedHeroTO && SpawnedHeroTO->card->template_() == card;
}

bool WorldPlayer::CanChangeClassNow() const {
    if (Team < 1) return false;
    if (!HasActiveEntity() || world_.Rules->CanChangeClassAnywhere() || CameBackIn) return true;
    const auto& areas = world_.Layout->TeamAreas;
    return Team <= static_cast<int>(areas.size()) &&
           areas[static_cast<size_t>(Team - 1)]->TestCircle(entity_->Position(), FixedNumber::Zero);
}

const CharacterTO* WorldPlayer::FindCharacter(const CharacterCardTemplate& card, bool mayBorrow) {
    const auto findIn = [&](const auto& characters) -> const CharacterTO* {
        for (const auto& character : characters) {
            if (character->card && character->card->template_id == card.id) return character.Get();
        }
        return nullptr;
    };
    if (const CharacterTO* owned = findIn(OwnedCharacters())) return owned;
    if (!mayBorrow) return nullptr;
    if (const CharacterTO* known = findIn(borrowed_)) return known;
    CharacterTO character;
    character.SetRoot(card.Root());
    character.card.Make().SetRoot(card.Root());
    character.card->SetTemplate_(&card);
    borrowed_.emplace_back(std::move(character));
    return borrowed_.back().Get();
}

}  // namespace grindle
