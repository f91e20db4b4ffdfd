#pragma once

#include "app/settings/setting.h"
#include "foundation/platform/developer_run.h"
#include "foundation/time/date_time.h"

namespace grindle {

// What this device remembers from one run to the next. Whoever clears the data of the program is
// back at the defaults.
class DeviceSettings {
    SettingsStore& store_;
    SettingsStore& secrets_;
    SettingsStore& trail_;

  public:
    // Secrets lie apart from what a player may want to look at or to pass on. So does the trail,
    // which is written while he plays: nobody waits for the disk then.
    DeviceSettings(SettingsStore& store, SettingsStore& secrets, SettingsStore& trail);
    DeviceSettings(SettingsStore& store, SettingsStore& secrets)
        : DeviceSettings(store, secrets, store) {}

    // The player's choices, each with a switch in his profile.
    Setting<bool> MusicEnabled{store_, "Music", true};
    Setting<bool> SfxEnabled{store_, "Sfx", true};

    // What the device remembers without being asked.
    Setting<std::string> Language{store_, "Language", "en"};  // its code; see Lang
    Setting<int> ForcedLod{store_, "lod"};                    // a LodLevel; 0: see DeviceLod
    Setting<std::string> LastLevel{store_, "LastLevel"};      // that a match was begun on
    Setting<std::string> LastArena{store_, "LastArena"};
    Setting<bool> SurveyAnswered{store_, "SurveyAnswered"};
    Setting<std::string> NewsStoriesSeen{store_, "newsStoriesSeen"};  // their ids

    // The player, as the services know him.
    Setting<std::string> Ruvel{secrets_, "Ruvel"};  // proves to them that it is this device
    Setting<std::string> RefusedRuvel{secrets_, "RefusedRuvel"};  // the one before, put aside
    Setting<std::string> Varnel{store_, "Varnel"};                // the account
    Setting<std::string> MatchTicket{secrets_, "MatchTicket"};    // to come back to a match; Base64
    Setting<bool> AutoSaveEnabled{store_, "AutoSave", true};
    Setting<bool> AppsFlyerEnabled{store_, "AppsFlyer", true};

    // Forgets an account that the services do not know any more. The next login makes a new one.
    void ForgetAccount();

    // Settings for developers.
    Setting<bool> DebugMode{store_, "DebugAllowed", IsDeveloperRun()};
    Setting<bool> OfflineMode{store_, "OfflineMode2"};  // without any service
    Setting<bool> DebugCheatGuildScore{store_, "DebugCheatGuildScore"};
    Setting<int> TimeShiftMins{store_, "TimeShift"};  // on top of the services' clock
    Setting<std::string> ConsolePassword{store_, "Wendle_Last_Password"};  // as a digest
    Setting<std::string> DebugMail{store_, "Wendle_Last_Email"};           // who gets his logs
    Setting<std::string> UdpTestAddress{store_, "address", "127.0.0.1"};
    Setting<int> UdpTestPort{store_, "port", 8080};
    // Sets of GameFeatures by their names, as JSON; an empty text is none.
    std::string FeatureFlags(std::string_view preset) const;
    void SetFeatureFlags(std::string_view preset, std::string_view json);

    // Numbers of the notices that the device's system keeps, divided by commas.
    Setting<std::string> LocalNotificationIds{store_, "quenzel.LocalNotificationIds"};

    // The program's version when it last ran, and that of the data it came with.
    Setting<std::string> LastConfigLoadAppVersion{store_, "LastConfigAppVersion"};
    Setting<std::string> LastPackagedConfig{store_, "LastPackagedConfig"};

    // Writes what has changed, so that it outlives a crash.
    void Save() {
        store_.Save();
        secrets_.Save();
    }
    bool HasChanged() const { return store_.HasChanged() || secrets_.HasChanged(); }

    // Where damaged files lie that the player has not read about yet, a line each.
    Setting<std::string> OldFiles{store_, "OldFiles"};
    // Those of the settings; only once.
    std::vector<std::filesystem::path> TakeOldFiles() {
        return {store_.TakeOldFile(), secrets_.TakeOldFile()};
    }

    // Forgets everything, as if the program had never run here.
    void DeleteAll();

    // The way through the screens in this run, such as "menu>shop>menu". It is cleared when a run
    // ends well, so one that is there at the start tells where the last run has crashed.
    Setting<std::string> SessionScreens{trail_, "SessionScreens"};
    void AddSessionScreen(std::string_view name, DateTime now);
    void ClearSessionScreens();

    // When the program was last seen alive; 1970 if that is not known.
    DateTime SessionScreenTimestamp() const;
    void RefreshScreenTime(DateTime now);
};

}  // namespace grindle
