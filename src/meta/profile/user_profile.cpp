/*
 * Brings the player's profile from disk into play and back. EnsureLoaded loads the save or makes a
 * new account, completes it with login, test mode and secrets, and hands it to the profile. On the
 * way back the profile gives out its record, Write moves the secrets into the device's settings
 * and the rest into the file, and after that the record is uploaded. Inject has to come first,
 * since all of this uses its services.
 */
#include "meta/profile/user_profile.h"

#include "app/config/game_config_handle.h"
#include "app/errors/error_handling.h"
#include "app/features/game_features.h"
#include "app/language/lang_config_handle.h"
#include "app/settings/device_settings.h"
#include "app/signals/scene_signals.h"
#include "config/meta/levelling.h"
#include "config/rules/avatars.h"
#include "config/rules/matchmaking.h"
#include "config/rules/profile_file.h"
#include "engine/container/container.h"
#include "engine/math/chance.h"
#include "engine/services/device_facts.h"
#include "foundation/files/write_file_safely.h"
#include "foundation/logging/logger.h"
#include "foundation/random/guid.h"
#include "foundation/text/base64.h"
#include "foundation/text/qz_lang.h"
#include "foundation/utils/lists.h"
#include "meta/meta_ui.h"
#include "meta/profile/player_local_notifications.h"
#include "meta/services/uploads.h"
#include "net/backend/rpc/rpc_services.h"
#include "simulation/core/name_gen.h"

namespace grindle {

void UserProfile::Inject(Container& scope) {
    scope.Get(saves_, gameConfig_, texts_, device_, errors_, facts_, analyticEvents_, ui_, upload_);
    features_ = &scope.Get<GameFeatures>();
    Profile.SaveWanted.Add(Bind<&UserProfile::OnSaveWanted>(this));
    Profile.AnalyticalEvent.Add(Bind<&UserProfile::OnAnalyticalEvent>(this));
    Profile.Inject(scope);
    if (auto* menus = scope.Find<LoadMainMenuSignal>()) {
        menus_ = Connection(*menus, Bind<&UserProfile::OnMenuOpens>(this));
    }
}

void UserProfile::OnAnalyticalEvent(const AnalyticEvent& event) {
    analyticEvents_->Dispatch(event);
}

// Load and Write both ask here, so the name has to come out the same for both, or progress is
// looked for in the wrong place.
std::string UserProfile::SaveName() const {
    const std::string platform = facts_->kind == "Desktop" ? facts_->platform : "";
    return ProfileSaveName(gameConfig_->Data().Settings.Get(), platform);
}

void UserProfile::EnsureLoaded(const AuthTicket& signedIn) {
    if (IsLoaded()) return;
    Box<PlayerProfileTO> saved = Load();
    // Null means that there was no save or that a damaged one was set aside; both start a new
    // account.
    PlayerProfileTO record = saved ? std::move(*saved) : GetNewProfileTOAccount();
    PlayerBasicInfoTO& account = record.basicInfo.Make();
    if (!signedIn.Varnel.empty()) account.varnel = signedIn.Varnel;
    // An account needs an id, which the login and the packaged save may both lack.
    if (account.varnel.empty()) account.varnel = NewGuid();
    // The order matters: the test mode is worked out from the id, which has to be settled by now,
    // and the login's ruvel comes after the stored secrets so that it wins over them.
    EnsureMultiplayerAbTesting(account);
    TakeUpSecrets(record);
    if (!signedIn.Ruvel.empty()) account.ruvel = signedIn.Ruvel;
    Profile.PopulateFromTO(std::move(record));
    // A new account is written at once, even with automatic saving off, so that the next start
    // finds the same id.
    if (!saved) SaveAnyway();
}

Box<PlayerProfileTO> UserProfile::Load() {
    std::filesystem::path oldFile;
    try {
        Box<PlayerProfileTO> saved = saves_->Load(SaveName(), oldFile);
        TellOfOldFiles(oldFile);
        return saved;
    } catch (const FileError& error) {
        errors_->Throw({.ErrorCode = ErrorCodes::UserMessage,
                        .FriendlyMessage = QZLang::Tran(
                            "save-unreadable", {{"reason", error.ForPlayers()}},
                            "Your progress cannot be read, so the game ends. It is still there, as "
                            "it was.\n[reason]"),
                        .FriendlyButtonText = QZLang::Tran("menu-quit", "Quit"),
                        .EndsProgram = true});
        // Passing the error on keeps EnsureLoaded from making a new account and saving it over the
        // file that could not be read.
        throw;
    }
}

// The menu may be far away, behind the first lesson, so what is to be told outlives the program.
void UserProfile::TellOfOldFiles(const std::filesystem::path& oldSave) const {
    std::vector<std::filesystem::path> oldFiles = device_->TakeOldFiles();
    oldFiles.push_back(oldSave);
    // Starts with the files from earlier runs that the player has not confirmed yet. Each name is
    // preceded by a line break, so two files give "\na\nb", which fits straight after "here:" in
    // the message.
    std::string files = device_->OldFiles.Get();
    for (const auto& file : oldFiles) {
        if (!file.empty()) files += "\n" + file.string();
    }
    if (files.empty()) return;
    device_->OldFiles.Set(files);
    device_->Save();
    ui_->TellInMenu({QZLang::Tran("save-damaged-title", "A file was damaged"),
                     QZLang::Tran("save-damaged", {{"files", files}},
                                  "What you had could not be read, or not all of it. It is kept "
                                  "here:[files]"),
                     QZLang::Tran("button-continue", "Continue")},
                    [device = device_, files] {
                        // If more files were added while the message waited, the list differs from
                        // the one shown and stays for the next message.
                        if (device->OldFiles.Get() == files) device->OldFiles.Set("");
                    });
}

PlayerProfileTO UserProfile::GetNewProfileTOAccount() const {
    const GameConfig& config = gameConfig_->Data();
    PlayerProfileTO record;
    PlayerBasicInfoTO& account = record.basicInfo.Make();
    account.varnel = NewGuid();
    account.name = NameGen::MakeName(&texts_->Data(), -1);
    if (const PlayerAvatar* avatar = FindFirstValidAvatar(config)) account.avatarId = avatar->id;
    record.heroes.Make();
    record.inventory.Make();
    auto& monies = record.monies.Make().monies;
    // Without this part of the config the new player starts with an empty list of monies.
    if (const auto& meta = config.metaConfig) monies = meta->startingMonies;
    Logger::Info("New user, name:", account.name, "varnel:", account.varnel);
    return record;
}

void UserProfile::EnsureMultiplayerAbTesting(PlayerBasicInfoTO& account) const {
    const auto& config = gameConfig_->Data().multiplayerConfig;
    if (!config || config->multiplayerAbTestingModes.empty()) {
        account.multiplayerMode = MultiplayerMode::Unknown;
        return;
    }
    const auto& modes = config->multiplayerAbTestingModes;
    const bool isAssigned = account.multiplayerMode != MultiplayerMode::Unknown;
    // A player stays in his group while the config still lists it. With B assigned, a change of
    // the modes from A and B to A and C leads to a new choice; an empty list sets him back to
    // Unknown, and MultiplayerMode then goes by the config.
    if (isAssigned && Contains(modes, account.multiplayerMode)) return;
    account.multiplayerMode =
        GetAbTestingMode(*config, account.varnel, Profile.Random().Range(0, 1'000'000));
    Logger::Info("multiplayerAbTesting set to", account.multiplayerMode);
}

// Secrets lie apart from the profile. Files of older versions hold them themselves.
void UserProfile::TakeUpSecrets(PlayerProfileTO& record) const {
    ProfileSecrets secrets = TakeSecrets(record);
    const auto stored = [](const Setting<std::string>& setting) {
        return FromBase64(setting.Get());
    };
    // What the device's settings hold goes before what the file held. A ticket that is empty or no
    // valid base64 leaves the file's own in place.
    if (!device_->Ruvel.Get().empty()) secrets.ruvel = device_->Ruvel.Get();
    if (const auto ticket = stored(device_->MatchTicket); ticket && !ticket->empty()) {
        secrets.authPayload = Bytes(ticket->begin(), ticket->end());
    }
    RestoreSecrets(record, secrets);
}

void UserProfile::KeepSecrets(const ProfileSecrets& secrets) const {
    if (!secrets.ruvel.empty()) device_->Ruvel.Set(secrets.ruvel);
    // Unlike the ruvel, which an empty value leaves alone, a missing ticket clears the stored one,
    // so that an old ticket does not come back at the next start.
    device_->MatchTicket.Set(secrets.authPayload ? ToBase64(*secrets.authPayload) : "");
    device_->Save();
}

bool UserProfile::Save() {
    // Returns false without trying when nothing is loaded or automatic saving is off, so false
    // does not have to mean a failed write.
    return IsLoaded() && device_->AutoSaveEnabled.Get() && SaveAnyway();
}

bool UserProfile::SaveAnyway() {
    // This comes before the record is made, so that what it changes in the profile is saved along
    // with the rest.
    Profile.LocalNotifications.SaveIfRequired();
    PlayerProfileTO record = Profile.PopulateToTO();
    if (!Write(record)) return false;
    // Write has taken the secrets out of this record, so they are not uploaded. A record that did
    // not reach the disk is not sent either.
    upload_->Dispatch(Profile.Varnel(), record);
    return true;
}

// Takes the secrets out of the record first.
bool UserProfile::Write(PlayerProfileTO& record) {
    // The secrets go into the settings before the file is written, so they are kept even if the
    // file then fails.
    KeepSecrets(TakeSecrets(record));
    try {
        saves_->Save(record, SaveName());
    } catch (const FileError& error) {
        Logger::Warn("Error saving", SaveName(), ":", error);
        // The profile stays marked, so that a later save tries again; only a successful write
        // clears the mark.
        MarkDirty();
        TellThatSavingFails();
        return false;
    }
    Profile.Dirty = false;
    saidThatSavingFails_ = false;
    return true;
}

void UserProfile::TellThatSavingFails() {
    // Tells the player once for a row of failures. A save that works resets this, so the next
    // failure is told again.
    if (std::exchange(saidThatSavingFails_, true)) return;
    ui_->TellInMenu(
        {QZLang::Tran("save-fails-title", "Your progress cannot be saved"),
         QZLang::Tran("save-fails",
                      "Is there room left on this device? The game goes on trying. Until it "
                      "works, what you win is lost when you leave."),
         QZLang::Tran("button-continue", "Continue")});
}

// The first known value wins: the override from the features, the player's own mode, then the
// config's. With no override, Unknown for the player and no config, the result is VexaSyncUdp.
grindle::MultiplayerMode UserProfile::MultiplayerMode() {
    using enum grindle::MultiplayerMode;
    const auto& config = gameConfig_->Data().multiplayerConfig;
    if (features_->Instance.Multiplayer_Override != Unknown) {
        return features_->Instance.Multiplayer_Override;
    }
    const auto own = Profile.BasicData().multiplayerMode;
    if (own != Unknown) return own;
    return config && config->multiplayerMode != Unknown ? config->multiplayerMode : VexaSyncUdp;
}

void UserProfile::DebugWipe() {
    Profile.PopulateFromTO(GetNewProfileTOAccount());
    PlayerProfileTO record = Profile.PopulateToTO();
    // Goes straight to Write, so the new account reaches the disk even with automatic saving off,
    // but is not uploaded.
    Write(record);
}

}  // namespace grindle
