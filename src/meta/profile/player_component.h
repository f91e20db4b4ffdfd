#pragma once

#include <algorithm>

#include "config/transfer/profile.h"
#include "config/transfer/profile_inventory.h"
#include "foundation/core/live.h"

namespace grindle {

class Container;
class PlayerProfile;
class RewardingGroup;
struct MatchReport;
struct WorldSetupTO;

// The game's clock was wrong and is corrected. What waits goes on waiting for what was left.
struct ClockStep {
    int64_t now;
    int64_t by = 0;     // milliseconds
    int64_t since = 0;  // what was noted until then is right as it is

    // No stored time may lie ahead of the clock: whatever waits for it would wait until that date.
    int64_t Correct(int64_t noted) const {
        if (noted <= 0) return noted;  // it does not wait
        noted = std::min(noted, now - by);
        return noted <= since ? noted : std::max<int64_t>(noted + by, 1);
    }
    // What he is in goes on as long as it would have: the date by which it ends stays as it was.
    int64_t CorrectDateAhead(int64_t noted) const { return since > 0 ? noted : noted - by; }
};

// A part of the profile, with the rules for what it holds. To add one: write its class in a file of
// its own, and name it in PlayerProfile.
class IPlayerComponent : public Live {
  public:
    PlayerProfile& Profile() const { return *profile_; }

    // Takes its services from the session. Other parts exist already, but have nothing yet.
    virtual void Inject(Container&) {}
    // Only for parts that keep their data in another form than the record's.
    virtual void PopulateFromTO(const PlayerProfileTO&) {}
    virtual void PopulateToTO(PlayerProfileTO&) const {}
    // All parts have their data now, and may look at each other.
    virtual void OnAllComponentsPopulated() {}
    // With every time that it has stored, and how far the date was ahead then.
    virtual void CorrectTimes(const ClockStep&) {}

    // A match has begun. Into one against others there is a way back.
    virtual void MatchStarted(const WorldSetupTO&, const MatchJoinInfoTO* /*wayBack*/) {}
    // A match has ended and counts. What is given besides goes into the rewards.
    virtual void MatchFinished(const MatchReport&, RewardingGroup&) {}
    // A match was left for good, or could not be come back to.
    virtual void MatchForfeited(const WorldSetupTO&) {}

  private:
    friend class PlayerProfile;
    PlayerProfile* profile_ = nullptr;
};

PlayerProfileTO& RecordOf(PlayerProfile& profile);
PlayerProfileTO& RecordToChange(PlayerProfile& profile);  // and to be saved

// A part that keeps its data in one section of the profile's record:
//
//     class PlayerDailies : public AbstractPlayerTOComponent<&PlayerProfileTO::dailies>
template <auto Section>
class AbstractPlayerTOComponent;

template <class T, Box<T> PlayerProfileTO::*Section>
class AbstractPlayerTOComponent<Section> : public IPlayerComponent {
  public:
    // The section as it is. One that nobody has used yet has its defaults, and is not made by that.
    const T& Read() const { return OrDefault(RecordOf(Profile()).*Section); }
    // The section to be changed, made where there is none. This marks the profile for saving;
    // whoever changes a record that he has kept from an earlier call marks it himself.
    T& Data() { return (RecordToChange(Profile()).*Section).Make(); }
};

}  // namespace grindle
