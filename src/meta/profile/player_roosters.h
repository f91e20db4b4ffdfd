#pragma once

#include <optional>
#include <string>
#include <string_view>

#include "foundation/platform/clock.h"
#include "meta/profile/player_component.h"

namespace grindle {

struct CharacterCardTemplate;
struct EntityTemplate;
struct GemTemplate;
struct PlayerGearTO;
struct ValueModifierTag;

// What a badge counts: one item, or all whose text begins alike.
struct RoosterQuery {
    std::string Query;
    bool OpenEnded = false;

    bool IsEmpty() const { return Query.empty(); }
    bool Matches(std::string_view stored) const {
        return OpenEnded ? stored.starts_with(Query) : stored == Query;
    }
};

// What is new to the player, for the badges on buttons and items. It is new until he has looked.
class PlayerRoosters : public AbstractPlayerTOComponent<&PlayerProfileTO::roosters> {
  public:
    // Notes one new item; only the newest hundred are kept.
    void Add(const RoosterQuery& query);
    int Search(const RoosterQuery& query) const;
    // Notes a new perk. Several heroes may have the same one: it is new to those who have learned
    // it since the player looked.
    void AddPerk(const EntityTemplate& hero, const GemTemplate& perk);
    bool IsPerkNew(const EntityTemplate& hero, const GemTemplate& perk) const;
    // Notes that the player has looked; returns whether there was anything new.
    bool MarkSeen(const RoosterQuery& query);
    void MarkAllSeen();

    // The time of the newest message in the guild's chat that the player has seen.
    void SetLastSeenChat(UtcTime time);
    void ClearLastSeenChat();
    std::optional<UtcTime> GetLastSeenChat() const;

    static RoosterQuery GetQueryForCard(const CharacterCardTemplate& card);
    static RoosterQuery GetQueryForCards(const EntityTemplate& hero);
    static RoosterQuery GetQueryForAllCards() { return {"C", true}; }
    static RoosterQuery GetQueryForPerk(const GemTemplate* perk);
    // The query for all perks that change a value.
    static RoosterQuery GetQueryForPerks(const ValueModifierTag* tag);
    static RoosterQuery GetQueryForAllPerks() { return {"P", true}; }
    static RoosterQuery GetQueryForGear(const PlayerGearTO* gear);
    static RoosterQuery GetQueryForHeroGear(const EntityTemplate& hero);
    static RoosterQuery GetQueryForAllGears() { return {"G", true}; }
};

}  // namespace grindle
