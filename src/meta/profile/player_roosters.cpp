/*
 * Notes what is new as short texts, and answers the badges by comparing texts. A text begins with
 * a letter for its kind, C for cards, G for gear and P for perks; for cards and gear the hero and
 * a '>' follow, so that a beginning alone finds all of one hero. A perk is noted twice, bare for
 * the general badges and with its hero in front for IsPerkNew. The builders at the end make the
 * queries, and an empty one is ignored by Add and finds nothing in Search.
 */
#include "meta/profile/player_roosters.h"

#include <algorithm>

#include "app/config/config_extensions.h"
#include "config/gameplay/entities.h"
#include "config/gameplay/gear.h"
#include "config/meta/cards.h"
#include "config/transfer/profile_inventory.h"
#include "foundation/core/errors.h"
#include "foundation/logging/logger.h"
#include "foundation/utils/lists.h"
#include "meta/profile/player_profile.h"

namespace grindle {
namespace {

// Counts texts, not items: a perk can take two of the places.
constexpr size_t kMost = 100;

// Chat times count from the year 1, as stored dates do.
constexpr UtcTime kYear1{std::chrono::sys_days{std::chrono::year{1} / 1 / 1}};

std::string TextOf(uint32_t id) {
    return std::to_string(id);
}

// The hero stands before the perk that he has learned.
std::string TextOf(const EntityTemplate& hero) {
    return "H" + TextOf(hero.id) + ">";
}
// "H7>P12" becomes "P12". Without a '>' the whole text stays, since npos + 1 is 0.
std::string_view WithoutHero(std::string_view text) {
    return text.starts_with("H") ? text.substr(text.find('>') + 1) : text;
}

}  // namespace

void PlayerRoosters::Add(const RoosterQuery& query) {
    if (query.IsEmpty()) return;
    // Such a text is a beginning, not an item. If it were stored, the query for it would count it
    // as one item more.
    if (query.OpenEnded) throw ArgumentError("Can't add wildcard query." + query.Query);
    if (Contains(Read().queryStrings, query.Query)) return;
    auto& stored = Data().queryStrings;
    stored.push_back(query.Query);
    if (stored.size() <= kMost) return;
    Logger::Warn("Too many rooster query strings, cleaing up", stored.size());
    // New texts go to the end, so the oldest are dropped from the front. One that is noted again
    // keeps its old place.
    stored.erase(stored.begin(), stored.end() - kMost);
}

int PlayerRoosters::Search(const RoosterQuery& query) const {
    if (query.IsEmpty()) return 0;
    return static_cast<int>(std::ranges::count_if(
        Read().queryStrings, [&](const auto& text) { return query.Matches(text); }));
}

void PlayerRoosters::AddPerk(const EntityTemplate& hero, const GemTemplate& perk) {
    const RoosterQuery query = GetQueryForPerk(&perk);
    Add(query);
    // Without this check a perk with no query would leave a bare "H7>" behind.
    if (!query.IsEmpty()) Add({TextOf(hero) + query.Query});
}

// Whether a perk is new to a hero. Older saves do not say whose it is.
bool PlayerRoosters::IsPerkNew(const EntityTemplate& hero, const GemTemplate& perk) const {
    const RoosterQuery query = GetQueryForPerk(&perk);
    const auto isOfHero = [&](const auto& text) {
        return text.starts_with("H") && query.Matches(WithoutHero(text));
    };
    // With "P12" and "H7>P12" stored, the perk is new to hero 7 but not to hero 8. With "P12"
    // alone nobody is named, so it counts as new to any hero.
    return Search(query) > 0 && (Search({TextOf(hero) + query.Query}) > 0 ||
                                 std::ranges::none_of(Read().queryStrings, isOfHero));
}

bool PlayerRoosters::MarkSeen(const RoosterQuery& query) {
    if (Search(query) == 0) return false;
    // The hero is cut off before comparing, so "P12" removes "H7>P12" as well, and looking once
    // settles the perk for all heroes.
    std::erase_if(Data().queryStrings,
                  [&](const auto& text) { return query.Matches(WithoutHero(text)); });
    return true;
}

void PlayerRoosters::MarkAllSeen() {
    Data().queryStrings.clear();
}

void PlayerRoosters::SetLastSeenChat(UtcTime time) {
    Data().lastChatMessageTimestamp = (time - kYear1).count();
}

void PlayerRoosters::ClearLastSeenChat() {
    Data().lastChatMessageTimestamp = 0;
}

std::optional<UtcTime> PlayerRoosters::GetLastSeenChat() const {
    const int64_t ticks = Read().lastChatMessageTimestamp;
    return ticks > 0 ? std::optional(kYear1 + Ticks(ticks)) : std::nullopt;
}

RoosterQuery PlayerRoosters::GetQueryForCard(const CharacterCardTemplate& card) {
    const std::string hero = card.entity_id ? TextOf(*card.entity_id) : "";
    return {"C" + hero + ">" + TextOf(card.id)};
}

RoosterQuery PlayerRoosters::GetQueryForCards(const EntityTemplate& hero) {
    // The '>' closes the id: "C1>" does not find the cards of hero 12.
    return {"C" + TextOf(hero.id) + ">", true};
}

RoosterQuery PlayerRoosters::GetQueryForPerk(const GemTemplate* perk) {
    return GetQueryForPerks(ConfigExtensions::GetFirstModTag(perk));
}

RoosterQuery PlayerRoosters::GetQueryForPerks(const ValueModifierTag* tag) {
    return {tag ? "P" + TextOf(tag->id) : ""};
}

RoosterQuery PlayerRoosters::GetQueryForGear(const PlayerGearTO* gear) {
    const GearTemplate* kind = gear ? gear->template_() : nullptr;
    if (!kind || kind->owners_id.empty()) return {};
    return {"G" + TextOf(kind->owners_id.front()) + ">" + std::to_string(gear->uid)};
}

RoosterQuery PlayerRoosters::GetQueryForHeroGear(const EntityTemplate& hero) {
    return {"G" + TextOf(hero.id) + ">", true};
}

}  // namespace grindle
