/*
 * Manages boxes that wait, gems and perks, all stored in the profile by id. A gem is either in a
 * stack of storedGems or in the chain of a socket: SetActiveGem takes it from its stack, and
 * ClearActiveGem puts it back, so placing neither makes nor loses gems. The buying methods change
 * nothing themselves but return a purchase whose callback hands out the goods. For a match,
 * AddAllPassiveModifierTo gathers what the placed gems and the heroes' perks change, limited by
 * the places that the player's level has opened.
 */
#include "meta/economy/player_inventory.h"

#include <algorithm>

#include "config/meta/gacha.h"
#include "config/rules/cards.h"
#include "config/rules/money.h"
#include "config/transfer/profile_inventory.h"
#include "foundation/core/errors.h"
#include "foundation/logging/logger.h"
#include "foundation/utils/lists.h"
#include "meta/economy/gacha_boxes_system.h"
#include "meta/economy/player_monies.h"
#include "meta/profile/player_heroes.h"
#include "meta/profile/player_level.h"
#include "meta/profile/player_profile.h"

namespace grindle {
namespace {

// Null for a price that is not there. The buying methods answer it with an empty purchase, and
// IsPerkActive takes it as being free.
const Money* PriceAt(const List<Box<Money>>& prices, int index) {
    return index >= 0 && Exists(prices, index) ? prices[index].Get() : nullptr;
}

}  // namespace

// The box does not pass through the list of waiting boxes: its content goes straight into the
// rewards of the purchase. The callback holds the box by reference, so it must outlive the
// purchase.
Purchase PlayerInventory::Buy(const GachaBoxTemplate& box, int priceIndex) {
    const Money* price = PriceAt(box.prices, priceIndex);
    if (!price) return {};
    Purchase purchase(price, box.id, "chest", [&box](RewardingGroup& rewards) {
        GachaBoxesSystem::ClaimGachBox(box, nullptr, rewards);
    });
    purchase.Gives = box.reward.Get();
    return purchase;
}

std::vector<const GachaBoxTemplate*> PlayerInventory::GachaBoxes() const {
    return Profile().Config().GetGachaBoxesList(Read().gachaBoxes_id);
}

std::shared_ptr<RewardingGroup> PlayerInventory::OpenUserGachaBox(const GachaBoxTemplate& box,
                                                                  int index) {
    const auto& stored = Read().gachaBoxes_id;
    const bool isThere =
        index >= 0 && index < static_cast<int>(stored.size()) && stored[index] == box.id;
    // The index is a mere hint and may be out of date. If the caller says 2, but the box has moved
    // to 1 since another was opened, the search by id finds it there.
    if (!isThere) index = IndexOf(stored, box.id);
    if (index < 0) return nullptr;
    // The iterator comes from Read() and the erasing goes through Data(), so both must give the
    // same list. The box is taken out before its content is claimed, so one entry pays out once.
    Data().gachaBoxes_id.erase(stored.begin() + index);
    auto rewards = std::make_shared<RewardingGroup>(Profile());
    GachaBoxesSystem::ClaimGachBox(box, nullptr, *rewards);
    rewards->Finish(box.id);
    return rewards;
}

const GemTO* PlayerInventory::GetStoredGem(const GemTemplate* gem) const {
    if (!gem) return nullptr;
    const auto found = std::ranges::find_if(
        StoredGems(), [&](const auto& stored) { return stored->template_id == gem->id; });
    return found == StoredGems().end() ? nullptr : found->Get();
}

const GemChain* PlayerInventory::GetActiveGemChain(const GemSocketTemplate* socket) const {
    if (!socket) return nullptr;
    const auto found = std::ranges::find_if(
        ActiveGems(), [&](const auto& chain) { return chain->socket_id == socket->id; });
    return found == ActiveGems().end() ? nullptr : found->Get();
}

void PlayerInventory::Add(const GemTemplate& gem) {
    Logger::Info("Add GemTemplate:", gem.id);
    Store(gem.id);
}

// Works by id and not by template, so that ClearActiveGem can bring back a gem without one. A
// known id grows its stack, and a new one gets an entry of its own.
void PlayerInventory::Store(const std::string& gem) {
    auto& gems = Data().storedGems;
    const auto stored =
        std::ranges::find_if(gems, [&](const auto& other) { return other->template_id == gem; });
    if (stored != gems.end()) {
        ++(*stored)->count;
    } else {
        GemTO added;
        added.template_id = gem;
        gems.emplace_back(std::move(added));
    }
}

Purchase PlayerInventory::Buy(const GemTemplate& gem, int priceIndex) {
    const Money* price = PriceAt(gem.prices, priceIndex);
    if (!price) return {};
    Purchase purchase(price, gem.id, "gem", [this, &gem](RewardingGroup&) { Add(gem); });
    purchase.Report = AnalyticEvent("gem_bought")
                          .AddToAttribute("ig_item", gem.id)
                          .AddToAttribute("ig_currency_type_spend", price->currency()->idLabel);
    return purchase;
}

// The order matters: a gem without a selling price stays where it is, and TakeStored throws before
// money is given, so there is no money without a gem.
bool PlayerInventory::Sell(const GemTemplate& gem) {
    if (!Exists(gem.sellPrice.Get())) return false;
    TakeStored(gem);
    Profile().Monies.Add(gem.sellPrice.Get());
    Profile().AnalyticalEvent.Dispatch("gem_sold", "attributes:ig_item", gem.id);
    return true;
}

void PlayerInventory::TakeStored(const GemTemplate& gem) {
    auto& gems = Data().storedGems;
    const auto stored =
        std::ranges::find_if(gems, [&](const auto& other) { return other->template_id == gem.id; });
    if (stored == gems.end() || (*stored)->count == 0) {
        throw Error("Player do not have the gem stored: " + gem.id +
                    " - maybe it is assigned to player rune / gear instead.");
    }
    // A stack of 3 becomes 2, while the last gem takes the entry with it, so no empty stack is
    // left behind.
    if (--(*stored)->count == 0) gems.erase(stored);
}

// A chain comes into being with the first gem placed in its socket.
GemChain& PlayerInventory::GetOrCreateChain(const GemSocketTemplate& socket) {
    if (const GemChain* chain = GetActiveGemChain(&socket)) return const_cast<GemChain&>(*chain);
    GemChain added;
    added.socket_id = socket.id;
    return *Data().activeGems.emplace_back(std::move(added));
}

bool PlayerInventory::SetActiveGem(const GemSocketTemplate& socket, int slotIndex,
                                   const GemTemplate& gem) {
    // Everything that can be refused is checked before anything moves.
    if (slotIndex < 0 || slotIndex >= GetSlotCount(socket) || !Matches(&gem, &socket, nullptr)) {
        return false;
    }
    const GemChain* chain = GetActiveGemChain(&socket);
    // A place beyond the end of the chain is not taken. With one gem in the chain and index 3, the
    // new gem goes to index 1, as chains have no gaps.
    const bool isTaken = chain && slotIndex < static_cast<int>(chain->gems.size());
    if (!isTaken || chain->gems[slotIndex]->template_id != gem.id) {
        // TakeStored throws when the gem is not stored, so it runs before the old gem is removed
        // and the chain stays whole. Putting D at index 1 of A, B, C first leaves A, C with B back
        // in store, then gives A, D, C.
        TakeStored(gem);
        if (isTaken) ClearActiveGem(socket, slotIndex);
        GemTO placed;
        placed.template_id = gem.id;
        auto& gems = GetOrCreateChain(socket).gems;
        gems.insert(isTaken ? gems.begin() + slotIndex : gems.end(), std::move(placed));
    }
    Profile().AnalyticalEvent.Dispatch("rune_assigned", "attributes:ig_item", gem.id,
                                       "attributes:slot_id", slotIndex);
    return true;
}

// Later gems move up by one: clearing index 0 of A, B, C leaves B at 0 and C at 1. The chain stays
// even when it is empty. An index without a gem is ignored.
void PlayerInventory::ClearActiveGem(const GemSocketTemplate& socket, int slotIndex) {
    const GemChain* chain = GetActiveGemChain(&socket);
    if (!chain || slotIndex < 0 || slotIndex >= static_cast<int>(chain->gems.size())) return;
    auto& gems = const_cast<GemChain*>(chain)->gems;
    // A copy is needed, since erasing destroys the gem that holds the id.
    const std::string gem = gems[slotIndex]->template_id;
    gems.erase(gems.begin() + slotIndex);
    Store(gem);  // also one that the game has lost: it may be known again tomorrow
}

// Each mention of the socket in a level's row opens one place, so a row may open several. If
// levels 1, 3 and 5 name it once each, a player at level 4 has 2 places.
int PlayerInventory::GetSlotCount(const GemSocketTemplate& socket) const {
    const int level = Profile().Level.Level();
    int slots = 0;
    for (const PlayerLevelTemplate* row : Profile().ConfigCache().PlayerLevels()) {
        if (row->level <= level) slots += std::ranges::count(row->socketUnlocks_id, socket.id);
    }
    return slots;
}

bool PlayerInventory::IsPerkActive(const GemTemplate& perk) const {
    return !PriceAt(perk.prices, 0) || Contains(Read().perksBought_id, perk.id);
}

Purchase PlayerInventory::BuyPerk(const GemTemplate& perk, int priceIndex) {
    const Money* price = PriceAt(perk.prices, priceIndex);
    if (!price) return {};
    Purchase purchase(price, perk.id, "perk",
                      [this, &perk](RewardingGroup&) { Data().perksBought_id.push_back(perk.id); });
    // The callback adds the perk without looking, so this condition is what keeps a perk from
    // being listed twice.
    purchase.IsOffered = [this, &perk] { return !Contains(Read().perksBought_id, perk.id); };
    return purchase;
}

void PlayerInventory::DebugClearPerksBought() {
    Data().perksBought_id.clear();
}

// Runes that newer data has moved, or closed the place of, do not count: nobody would play with who
// counts them all the same.
void PlayerInventory::AddAllPassiveModifierTo(List<Box<ValueModifier>>& modifiers) const {
    for (const auto& socket : Profile().Config().gemSockets) {
        const GemChain* chain = GetActiveGemChain(socket.Get());
        int places = chain ? GetSlotCount(*socket) : 0;
        for (size_t i = 0; places > 0 && i < chain->gems.size(); ++i) {
            const GemTemplate* gem = chain->gems[i]->template_();
            // A gem that does not fit uses up no place. With 2 places and a chain of a misfit, A,
            // B and C, the modifiers of A and B count.
            if (!Matches(gem, socket.Get(), nullptr)) continue;
            --places;
            modifiers.insert(modifiers.end(), gem->passiveModifiers.begin(),
                             gem->passiveModifiers.end());
        }
    }
    Profile().Heroes.AddAllHeroPerksTo(modifiers);
}

int PlayerInventory::GetGemRoosterCount() const {
    int64_t count = 0;
    for (const auto& socket : Profile().Config().gemSockets) {
        const GemChain* chain = GetActiveGemChain(socket.Get());
        // This can be negative when the chain is longer than the places open now; the clamp below
        // turns that into 0.
        const int64_t free = GetSlotCount(*socket) - (chain ? std::ssize(chain->gems) : 0);
        int64_t fitting = 0;
        for (const auto& stored : StoredGems()) {
            if (Matches(stored->template_(), socket.Get(), nullptr)) fitting += stored->count;
        }
        // With 3 places, 1 gem placed and 5 fitting in store, 2 count; with 1 fitting, 1 counts.
        // Sockets are looked at one by one, so a gem that fits two of them counts for both.
        count += std::clamp<int64_t>(free, 0, fitting);
    }
    return static_cast<int>(count);
}

}  // namespace grindle
