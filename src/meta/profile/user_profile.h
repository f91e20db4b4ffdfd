#pragma once

#include <string>

#include "analytics/session/analytic_player.h"
#include "foundation/signals/connection.h"
#include "meta/profile/player_profile.h"
#include "meta/profile/proto_save_load.h"

namespace grindle {

class DeviceSettings;
class ErrorHandling;
class LangConfigHandle;
class MetaUi;
class UserProfileUploadSignal;
struct AuthTicket;
struct DeviceFacts;
struct GameFeatures;
struct ProfileSecrets;

class Saves : public ProtoSaveLoad<PlayerProfileTO> {
  public:
    Saves(std::filesystem::path folder, const ResourceStore& resources)
        : ProtoSaveLoad(std::move(folder), resources, "saves/") {}
};

// The player who is signed in on this device: his profile, and the file that keeps it.
class UserProfile : public Live, public AnalyticPlayer {
  public:
    PlayerProfile Profile;

    void Inject(Container& scope);

    void MarkDirty() { Profile.MarkDirty(); }
    bool Dirty() const { return Profile.Dirty; }
    bool IsLoaded() const override { return Profile.IsLoaded(); }
    const std::string& Varnel() override { return Profile.Varnel(); }

    // Loads the profile, or begins a new account, which is that of the login. The ticket is empty
    // where there was none. Only the first call of a session does anything. A file that cannot be
    // read stays as it is: the player is told, the session ends, and this throws a FileError.
    void EnsureLoaded(const AuthTicket& signedIn);

    // Saves the profile; returns whether it is on the disk now. What is not stays to be saved, and
    // the player is told in the menu.
    bool Save();
    std::string SaveName() const;
    // Which of the services that run matches is this player's.
    grindle::MultiplayerMode MultiplayerMode() override;

    // Begins anew on this device, as if nobody had played here.
    void DebugWipe();

  private:
    Box<PlayerProfileTO> Load();
    void TellOfOldFiles(const std::filesystem::path& oldSave) const;
    PlayerProfileTO GetNewProfileTOAccount() const;
    void EnsureMultiplayerAbTesting(PlayerBasicInfoTO& account) const;
    void TakeUpSecrets(PlayerProfileTO& record) const;
    void KeepSecrets(const ProfileSecrets& secrets) const;
    bool SaveAnyway();
    bool Write(PlayerProfileTO& record);
    void TellThatSavingFails();
    void OnAnalyticalEvent(const AnalyticEvent& event);
    void OnSaveWanted() { Save(); }
    // The player is told again that saving fails, as long as it does.
    void OnMenuOpens() { saidThatSavingFails_ = false; }

    Saves* saves_ = nullptr;
    GameConfigHandle* gameConfig_ = nullptr;
    LangConfigHandle* texts_ = nullptr;
    DeviceSettings* device_ = nullptr;
    ErrorHandling* errors_ = nullptr;
    const DeviceFacts* facts_ = nullptr;
    AnalyticEventSignal* analyticEvents_ = nullptr;
    MetaUi* ui_ = nullptr;
    UserProfileUploadSignal* upload_ = nullptr;
    const GameFeatures* features_ = nullptr;
    bool saidThatSavingFails_ = false;
    Connection menus_;
};

}  // namespace grindle
