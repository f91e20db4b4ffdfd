#pragma once

#include <optional>

#include "config/transfer/match.h"
#include "engine/objects/component.h"
#include "foundation/math/fixed_number.h"
#include "scenekit/pools/pooled_reference.h"
#include "worldview/views/entity_view.h"

namespace grindle {

class Container;
class FullTextOverlay;
class GameAssetLoader;
class GameWorld;
class IMultiplayerMatchmaking;
class InstantReplayManager;
class InGameChooseClassMenu;
class LoadMainMenuSignal;
class RootUI;
class WorldPlayer;
class WorldScenoHooks;
class WorldSpaceUI;
class WorldView;
struct CharacterCardTemplate;
struct GameFeatures;
struct ScenoAsset;
struct UIOverlayConfig;

// Takes the user through a match: adds his HUD, lets him join a team and choose a hero, again after
// each change, and sends what his controls want to the relay, once for each frame of the match.
class WorldScenoRunner : public Component {
  public:
    void Inject(Container& scope) override;
    void OnInjected() override;
    void OnLateUpdate() override;
    void OnDestroy() override;

    // Names the hero that he plays next, without being asked: one that he has.
    void Want(const CharacterTO& hero);
    const List<Box<CharacterTO>>& Characters() const { return profile_->characters; }

  private:
    void BeginToPlay();
    void AddHuds();
    void OnEntityViewAdded(EntityView& view);
    void AddHeroHuds(Entity& hero);
    const UIOverlayConfig& Overlay() const;

    // The user's life, one step after the other.
    Routine UserLifeCycle();
    Routine UserJoinTeam();
    Routine UserHeroLife();
    void OnEntityDied(Entity& entity);
    bool TakeDeath();
    TaskletPtr TryStartDeathInstantReplay() const;
    std::vector<const CharacterCardTemplate*> Choices() const;
    const CharacterTO* HeroWithoutAsking();
    Routine ChooseClass();
    Routine AskForHero(InGameChooseClassMenu* shown);
    Routine AutoChooseHero(const CharacterTO* hero);
    void Restart();
    void StopLife();
    std::optional<int> TeamToJoin() const;
    Routine AskForTeam();
    Routine AskForPlace(int team);
    bool HasPlayedHere() const;
    void GiveUp();
    void OnTeamSelected(int team) { chosenTeam_ = team; }
    bool HasTeam() const;
    bool IsPlaying(const CharacterTO& hero) const;
    bool ExpectsAnother() const;
    void ShowRespawn();
    void TellWhoComes();
    std::string_view WhenHeComes() const;
    FullTextOverlay* Tell(const std::string& words) const;
    bool HasHome() const;

    void OnFramesPauseChanged(bool paused);
    void OnUserTeamChanged(int newTeam, int oldTeam);
    void OnUserJoinTeamFailed() { joinFailed_ = true; }

    bool MaySend() const;
    bool TrySendMovementUpdates(Entity& hero);
    void SendActivity();

    Container* scope_ = nullptr;
    GameWorld* world_ = nullptr;
    WorldView* worldView_ = nullptr;
    WorldScenoHooks* hooks_ = nullptr;
    IMultiplayerMatchmaking* multiplayer_ = nullptr;
    WorldPlayerTO* profile_ = nullptr;
    RootUI* ui_ = nullptr;
    WorldSpaceUI* worldUi_ = nullptr;
    LoadMainMenuSignal* mainMenu_ = nullptr;
    InstantReplayManager* replays_ = nullptr;  // null where there are none
    const GameFeatures* features_ = nullptr;

    TaskletPtr life_;
    bool hasDied_ = false;  // and the user has not been shown yet how
    Weak<SceneObject> activeDialog_;
    Weak<SceneObject> countdown_;  // counts down to the next life
    const CharacterTO* wanted_ = nullptr;
    const CharacterTO* toldHero_ = nullptr;  // who comes next, as the user has read
    std::string_view toldWhen_;              // and what that takes
    PooledReference told_;                   // the words that say so
    int chosenTeam_ = 0;
    bool joinFailed_ = false;  // heard in the middle of a frame of the match
    float timeSinceControl_ = 0;
    int lastControlFrame_ = -1;
    FixedNumber lastActivity_;
};

}  // namespace grindle
