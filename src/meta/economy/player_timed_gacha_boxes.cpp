/*
 * Runs the slots in which boxes wait to be opened. A slot is an index into the saved list, and
 * emptying one leaves the others in place. A tap starts the wait, points to the slot that blocks
 * it, or opens the box. Whether a box is ready is not saved but follows from its start time and
 * the clock. Tapping a ready box and paying to skip both end in EndBoxOpening.
 */
#include "meta/economy/player_timed_gacha_boxes.h"

#include <algorithm>

#include "config/meta/gacha.h"
#include "config/root/settings.h"
#include "config/transfer/profile_inventory.h"
#include "meta/economy/gacha_boxes_system.h"
#include "meta/economy/rewarding_group.h"
#include "meta/profile/player_profile.h"

namespace grindle {

int PlayerTimedGachaBoxes::GetNextFreeBoxIndex() const {
    const auto& meta = Profile().Config().metaConfig;
    const int slots = meta ? meta->numTimedChests : 0;
    for (int index = 0; index < slots; ++index) {
        // Slots past the end of the list count as free, for the list grows only when TryAdd needs
        // it: with 4 slots and a list of 2 taken ones, the answer is 2.
        if (!GetBoxAtIndex(index)) return index;
    }
    return -1;
}

const PlayerTimedGachaBoxTO* PlayerTimedGachaBoxes::TryAdd(const GachaBoxTemplate& box) {
    const int index = GetNextFreeBoxIndex();
    if (index < 0) return nullptr;
    PlayerTimedGachaBoxTO added;
    added.gachaBox_id = box.id;
    auto& boxes = Data().boxes;
    while (std::ssize(boxes) <= index) boxes.emplace_back(PlayerTimedGachaBoxTO());
    boxes[index] = std::move(added);
    return boxes[index].Get();
}

const PlayerTimedGachaBoxTO* PlayerTimedGachaBoxes::GetBoxAtIndex(int index) const {
    const auto& boxes = Read().boxes;
    if (index < 0 || index >= std::ssize(boxes)) return nullptr;
    return boxes[index] && boxes[index]->gachaBox() ? boxes[index].Get() : nullptr;
}

std::optional<std::chrono::milliseconds> PlayerTimedGachaBoxes::GetTimeToOpen(
    const PlayerTimedGachaBoxTO& box) const {
    const GachaBoxTemplate* kind = box.gachaBox();
    if (!kind || box.startedTimeMsecs <= 0) return std::nullopt;
    // Started at 10,000 with a duration of 5,000, a box has 3,000 ms left at 12,000 and -1,000 at
    // 16,000, when it is ready.
    return std::chrono::milliseconds(box.startedTimeMsecs + kind->openDurationMsecs -
                                     Profile().NowMs());
}

int PlayerTimedGachaBoxes::GetPayToSkipPrice(const PlayerTimedGachaBoxTO& box) const {
    return GetSkipPrice(Profile(), GetTimeToOpen(box));
}

Purchase PlayerTimedGachaBoxes::PayToSkip(int index) {
    const PlayerTimedGachaBoxTO* box = GetBoxAtIndex(index);
    if (!box || !GetTimeToOpen(*box)) return {};
    const std::string id = box->gachaBox_id;
    Purchase purchase =
        SkipWait(Profile(), GetTimeToOpen(*box), id,
                 [this, index](RewardingGroup& rewards) { EndBoxOpening(index, rewards); });
    // The start time tells this box from a later one of the same kind in the same slot, which the
    // player did not agree to pay for.
    const int64_t started = box->startedTimeMsecs;
    purchase.IsOffered = [this, index, id, started] {
        const PlayerTimedGachaBoxTO* now = GetBoxAtIndex(index);
        return now && now->gachaBox_id == id && now->startedTimeMsecs == started;
    };
    return purchase;
}

// The slot that is opening or ready.
std::optional<int> PlayerTimedGachaBoxes::FindOpening() const {
    for (int index = 0; index < std::ssize(Read().boxes); ++index) {
        const PlayerTimedGachaBoxTO* box = GetBoxAtIndex(index);
        // A ready box counts too, so it has to be emptied before another one can start.
        if (box && GetTimeToOpen(*box)) return index;
    }
    return std::nullopt;
}

PlayerTimedGachaBoxes::InteractionResult PlayerTimedGachaBoxes::InteractWithIndex(int index) {
    InteractionResult result;
    const PlayerTimedGachaBoxTO* box = GetBoxAtIndex(index);
    if (!box) return result;
    const bool isClosed = !GetTimeToOpen(*box);
    const std::optional<int> opening = isClosed ? FindOpening() : index;
    if (!opening) {
        Data().boxes[index]->startedTimeMsecs = Profile().NowMs();
        result.StartedOpening = true;
        return result;
    }
    // Both ways of finding the slot ensure that it has a time, so the result can be read without a
    // test.
    const bool isReady = GetTimeToOpen(*GetBoxAtIndex(*opening))->count() <= 0;
    if (!isReady) {
        // Tapping closed slot 2 while slot 0 still waits gives 0 here, not 2.
        result.PayToSkipBoxIndex = opening;
    } else if (isClosed) {
        result.OpenBoxFirstIndex = opening;
    } else {
        // The kind is kept before EndBoxOpening replaces the record, because Finish needs its id
        // afterwards.
        result.OpenedBox = box->gachaBox();
        result.OpenedRewards = std::make_shared<RewardingGroup>(Profile());
        EndBoxOpening(index, *result.OpenedRewards);
        result.OpenedRewards->Finish(result.OpenedBox->id);
    }
    return result;
}

// The slot must hold a box; both callers have checked that.
void PlayerTimedGachaBoxes::EndBoxOpening(int index, RewardingGroup& rewards) {
    const GachaBoxTemplate* box = GetBoxAtIndex(index)->gachaBox();
    // The record is replaced, not erased, or the boxes behind it would move to other slots.
    Data().boxes[index] = PlayerTimedGachaBoxTO();
    Profile().AnalyticalEvent.Dispatch(AnalyticEvent::CreateCollect(box->id, "chest"));
    GachaBoxesSystem::ClaimGachBox(*box, nullptr, rewards);
}

void PlayerTimedGachaBoxes::CorrectTimes(const ClockStep& step) {
    if (Read().boxes.empty()) return;
    for (auto& box : Data().boxes) {
        if (box) box->startedTimeMsecs = step.Correct(box->startedTimeMsecs);
    }
}

}  // namespace grindle
