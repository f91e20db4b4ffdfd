#pragma once

#include <string>

#include "config/rules/tournaments.h"
#include "config/transfer/profile_tournaments.h"
#include "foundation/core/live.h"

namespace grindle {

class Container;
class PlayerProfile;
class PlayerTournaments;
class WorldResult;
struct LevelTemplate;
struct ScenoAsset;

// A tournament that matters to the player: its template, what is saved of his progress, and the
// rules of its kind. PlayerTournaments owns it, and drops it once it is over and paid.
class IPlayerTournament : public Live {
  public:
    IPlayerTournament(PlayerTournaments& owner, const TournamentTemplate& tournament,
                      PlayerTournamentTO& data);

    // Takes services; called once, before anything else.
    virtual void Inject(Container&) {}

    const TournamentTemplate& BaseTemplate() const { return template_; }
    const std::string& Id() const { return template_.id; }
    const std::string& Name() const { return template_.name.empty() ? Id() : template_.name; }
    const std::string& Description() const { return template_.description; }
    const ScenoAsset* UiIcon() const { return template_.uiIcon(); }
    const ScenoAsset* UiImage() const { return template_.uiImage(); }
    // The date by which it begins and ends for the player.
    virtual DateTime Date() const;
    TournamentTimeState TimeState() const;
    bool IsActive() const { return TimeState() == TournamentTimeState::ACTIVE; }

    // One of the tournament's maps, drawn anew each time; null when it has none.
    const LevelTemplate* GetLevelToPlay() const;
    // Whether a match would count now.
    virtual bool CanPlay() const = 0;

    // Whether the player has entered it. If so he keeps it, whatever it asks of others.
    virtual bool HasEntered() const = 0;
    // Whether there is something for him to do: not where he is out, or at its top.
    virtual bool WaitsForHim() const { return !HasEntered() || !IsActive() || CanPlay(); }
    // What he still lacks to enter it, for him to read; empty when he may.
    std::string MissingRequirement() const;

    // Each match counts once: when it ends, or as lost when it is left.
    void TournamentMatchStarted();
    void TournamentMatchFinished(const WorldResult& result);
    bool TournamentMatchForfeited();  // whether there was one
    // The match has neither been won nor lost, or nobody knows it yet. Returns whether there was
    // one.
    bool ForgetMatch();
    // An earlier match, of which nobody knew it, whatever the player is in by now.
    void OpenMatchFinished(const WorldResult& result) { CountMatch(result); }
    void OpenMatchForfeited() { CountForfeit(); }
    // Whether a match may still count for it that has ended, or goes on without the player.
    bool AwaitsResult() const;

    // Removes a tournament that is not to be seen, unless there is something left to claim.
    virtual void TryRemoveDueToExpiry() = 0;
    // The button that stands for it among the arenas.
    virtual const ScenoAsset* ArenaTournamentButtonPrototype() const = 0;

  protected:
    PlayerProfile& Profile() const;
    void MarkDirty() const;
    // Drops the tournament, and ends this object.
    void Remove();

  private:
    virtual void CountMatch(const WorldResult& result) = 0;
    virtual void CountForfeit() = 0;

    PlayerTournaments& owner_;
    const TournamentTemplate& template_;
    PlayerTournamentTO& data_;
};

// What the kinds share: their own template and record.
template <class TemplateType, class DataType>
class AbstractPlayerTournament : public IPlayerTournament {
  public:
    using TemplateOf = TemplateType;
    using DataOf = DataType;

    AbstractPlayerTournament(PlayerTournaments& owner, const TemplateType& tournament,
                             DataType& data)
        : IPlayerTournament(owner, tournament, data), template_(tournament), data_(data) {}

    const TemplateType& Template() const { return template_; }
    const DataType& Read() const { return data_; }

  protected:
    // The record to be changed. This marks the profile for saving.
    DataType& Data() {
        MarkDirty();
        return data_;
    }

  private:
    const TemplateType& template_;
    DataType& data_;
};

}  // namespace grindle
