// Who the bots that fill a match are: their names, ranks and cards look like those of people who
// play there.
#include <algorithm>

#include "config/gameplay/bots.h"
#include "config/gameplay/entities.h"
#include "config/meta/arenas.h"
#include "config/meta/cards.h"
#include "config/meta/levelling.h"
#include "config/root/game_config_cache.h"
#include "config/rules/cards.h"
#include "simulation/bots/ai_controller.h"
#include "simulation/bots/level_ai_manager.h"
#include "simulation/core/name_gen.h"
#include "simulation/core/world.h"
#include "simulation/core/world_random.h"
#include "simulation/core/world_setup.h"
#include "simulation/players/world_player.h"
#include "simulation/players/world_players.h"

namespace grindle {

void LevelAiManager::AddAiToTeam(int team) {
    const int average = FindAveragePlayersTrophies();
    const AiTemplate* kind =
        override_ ? override_ : ConfigCache().GetAiTemplateForTrophies(average);
    if (!kind) return;
    const AiTemplate* bot = FitToTeam(*kind, team);
    ++aiIndex_;
    WorldPlayer& player = World->Players->Join(MakePlayer(*bot, average), -aiIndex_, team);
    player.IsFillerAi = true;
    fillers_[static_cast<size_t>(team - 1)].push_back({&player, kind, bot});
}

// A bot who has people beside him is a friend to them; in a team without any he is an opponent.
const AiTemplate* LevelAiManager::FitToTeam(const AiTemplate& kind, int team) const {
    const bool hasPeople = std::ranges::any_of(
        World->Players->ActivePlayers(),
        [&](const WorldPlayer* player) { return player->Team == team && !player->IsFillerAi; });
    return hasPeople || !kind.opponent() ? &kind : kind.opponent();
}

// Called when people have come or gone, as bots then play as another kind.
void LevelAiManager::RefitAll() {
    for (Team& team : fillers_) {
        for (AIPlayer& ai : team) {
            const AiTemplate* fit = FitToTeam(*ai.Kind, ai.Player->Team);
            if (ai.Template != fit) Refit(ai, *fit);
        }
    }
}

// A bot that is a friend of newcomers also has better cards. The same hero comes with his new card
// as soon as he may.
void LevelAiManager::Refit(AIPlayer& ai, const AiTemplate& bot) const {
    WorldPlayer& player = *ai.Player;
    ai.Template = &bot;
    if (player.HasActiveAi()) player.Ai()->Stop();  // Play starts it anew
    WorldPlayerTO record = player.PlayerTO();
    record.SetRoot(Config().Root());
    record.characters = CreateRandomCharacterCards(bot, record.trophies);
    player.UpdateTO(std::move(record));
    const auto& all = player.OwnedCharacters();
    const auto same = std::ranges::find(all, GetEntity(player.SpawnedHeroTO),
                                        [](const auto& each) { return GetEntity(each.Get()); });
    player.HeroWaitingToSpawn = same == all.end() ? nullptr : same->Get();
}

// A bot's draws are made in this order, which is part of the match protocol.
WorldPlayerTO LevelAiManager::MakePlayer(const AiTemplate& bot, int averageTrophies) const {
    WorldRandom& random = *World->Random;
    WorldPlayerTO made;
    made.SetRoot(Config().Root());
    made.varnel = "AI-" + std::to_string(aiIndex_);
    made.name = FindName();
    if (made.name.empty()) made.name = made.varnel;
    const auto& avatars = Config().playerAvatars;
    if (!avatars.empty()) {
        made.avatarId =
            avatars[static_cast<size_t>(random.Range(0, static_cast<int>(avatars.size())))]->id;
    }
    made.trophies =
        std::max(0, averageTrophies + random.Range(bot.minTrophiesAdjust, bot.maxTrophiesAdjust));
    made.skillRating = made.trophies;
    if (const auto* division = ConfigCache().GetTrophyDivisionByTrophies(made.trophies)) {
        made.division_id = division->id;
    }
    made.playerLevel = std::max(1, random.Range(bot.minPlayerLevel, bot.maxPlayerLevel));
    made.characters = CreateRandomCharacterCards(bot, made.trophies);
    return made;
}

// A name that nobody in the match has: else it would look as if he played for both teams.
std::string LevelAiManager::FindName() const {
    constexpr int kMostTries = 100;
    const auto& players = World->Players->ActivePlayers();
    const int seed = aiIndex_ + World->Random->FirstSeed();
    std::string name;
    for (int tries = 0; tries < kMostTries; ++tries) {
        name = Setup->Names().GetName(seed + tries, -1);
        if (std::none_of(players.begin(), players.end(),
                         [&](const WorldPlayer* player) { return player->Name() == name; })) {
            break;
        }
    }
    return name;
}

int LevelAiManager::FindAveragePlayersTrophies() const {
    int64_t sum = 0;
    int count = 0;
    for (const auto* players : {&World->Players->ActivePlayers(), &World->Players->LeftPlayers()}) {
        for (const WorldPlayer* player : *players) {
            if (player->IsFillerAi) continue;
            sum += player->PlayerTO().trophies;
            ++count;
        }
    }
    return count == 0 ? 100 : static_cast<int>(sum / count);
}

// A bot has one card for each hero that his trophies unlock. Strong bots leave early cards behind:
// below the cutoff only the best card of a hero counts, and none once it has one above.
List<Box<CharacterTO>> LevelAiManager::CreateRandomCharacterCards(const AiTemplate& bot,
                                                                  int trophies) const {
    struct Candidates {
        uint32_t hero;
        std::vector<const CharacterCardTemplate*> cards;
    };
    std::vector<Candidates> heroes;
    const int cutoff = bot.cardDivisTropThreshold >= 1 ? trophies - bot.cardDivisTropThreshold : 0;
    for (const CharacterCardTemplate* card : ConfigCache().AllCharacterCards) {
        const TrophyDivision* division = card->minDivision();
        if (!division || division->minTrophies > trophies) continue;
        auto hero = std::find_if(heroes.begin(), heroes.end(), [&](const Candidates& entry) {
            return entry.hero == card->entity()->id;
        });
        if (hero == heroes.end()) {
            heroes.push_back({card->entity()->id, {card}});
            continue;
        }
        const int known = hero->cards[0]->minDivision()->minTrophies;
        if (cutoff < 1 || (division->minTrophies >= cutoff && known >= cutoff)) {
            hero->cards.push_back(card);
        } else if (division->minTrophies >= cutoff || division->minTrophies > known) {
            hero->cards[0] = card;
        }
    }

    List<Box<CharacterTO>> characters;
    for (const Candidates& hero : heroes) {
        const int index = World->Random->Range(0, static_cast<int>(hero.cards.size()));
        const CharacterCardTemplate& card = *hero.cards[static_cast<size_t>(index)];
        const int level =
            std::max(1, World->Random->Range(bot.minCharCardLevel, bot.maxCharCardLevel));
        const int highest = card.leveling() ? static_cast<int>(card.leveling()->levels.size()) : 0;
        if (highest < 1) continue;
        CharacterTO character;
        character.SetRoot(Config().Root());
        character.card.Make().SetRoot(Config().Root());
        character.card->template_id = card.id;
        character.card->level = std::min(level, highest);
        characters.emplace_back(std::move(character));
    }
    return characters;
}

}  // namespace grindle
