#pragma once

#include "engine/objects/component.h"
#include "foundation/locks/qz_locker.h"

namespace grindle {

class DeviceSettings;
class GameAssetLoader;
class GameWorld;
class InstantReplayManager;
class LoadMainMenuSignal;
class NextMatchHandler;
class NextMatchSignal;
class RootUI;
class RoundEndingScreen;
class ScreenChangedSignal;
class UnseenRewards;
class UserProfile;
class WorldScenoHooks;
class WorldView;
struct ScenoAsset;
struct UIInGameEndingConfig;

// What the player sees when a match has ended: everything nearly stands still, the result is told,
// the winners pose, and the ending screen leads on to the next match. Who only watched is told the
// result, and lessons just end. What he has not been shown here, the menu tells.
class WorldEndState : public Component {
  public:
    void Inject(Container& scope) override;
    void OnUpdate() override;

  private:
    Routine Start();
    Routine StopWatching();
    Routine TellResult(const UIInGameEndingConfig& config);
    // Leads to the next match at that time, or to the menu.
    Routine GoOn(Weak<RoundEndingScreen> screen, bool canStay, double end);
    const ScenoAsset* ResultDialog(const UIInGameEndingConfig& config) const;
    void ShowWinners(const UIInGameEndingConfig& config);
    // Whether the user plays often: then he is asked what he thinks, once.
    bool IsRegular() const;

    GameWorld* world_ = nullptr;
    WorldView* worldView_ = nullptr;
    WorldScenoHooks* hooks_ = nullptr;
    GameAssetLoader* assets_ = nullptr;
    RootUI* ui_ = nullptr;
    LoadMainMenuSignal* mainMenu_ = nullptr;
    NextMatchSignal* nextMatch_ = nullptr;
    InstantReplayManager* replays_ = nullptr;  // null where there are none
    NextMatchHandler* handler_ = nullptr;      // null outside of a session
    ScreenChangedSignal* screenChanged_ = nullptr;
    UserProfile* user_ = nullptr;  // none where nobody is signed in
    const DeviceSettings* device_ = nullptr;
    std::shared_ptr<QZLockToken> picture_;  // the picture, which belongs to the winners
    UnseenRewards* unseen_ = nullptr;
    bool hasMenu_ = false;
    bool started_ = false;
};

}  // namespace grindle
