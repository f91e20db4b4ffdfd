#pragma once

#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "app/config/game_config_handle.h"
#include "app/constants/app_config.h"
#include "app/errors/error_handling.h"
#include "app/features/game_features.h"
#include "app/language/lang_config_handle.h"
#include "app/notifications/app_local_notifications.h"
#include "app/settings/device_settings.h"
#include "app/signals/pause_resume_or_restart_signal.h"
#include "app/signals/scene_signals.h"
#include "engine/container/container.h"
#include "engine/math/chance.h"
#include "engine/services/device_facts.h"
#include "foundation/routines/tasklets.h"
#include "foundation/time/server_time.h"
#include "meta/ads/video_ads_helper.h"
#include "meta/economy/buying_helper.h"
#include "meta/leaderboards/leaderboard_api.h"
#include "meta/profile/unmarked_changes.h"
#include "meta/profile/user_profile.h"
#include "meta/services/uploads.h"
#include "meta/support/listed_ui.h"
#include "net/backend/rpc/rpc_services.h"
#include "protostore/json/game_web_service.h"
#include "social/guilds/guild_services.h"
#include "support/captured_log.h"
#include "support/memory_resources.h"
#include "support/scripted_http.h"
#include "support/temporary_folder.h"
#include "support/test_clock.h"

namespace grindle {

// A small economy on a device of its own, with a player but without a window. Gold (1) has a
// ceiling of 1000 and can be bought with gems (2); trophies are 3, the player's level is 4. Ada (1)
// has two cards, Bo (2) has card 3. A new player has 100 gold, 20 gems and Ada's first card.
class TestSession {
  public:
    TestSession();
    // A session with other data, such as the game's own.
    explicit TestSession(const GameConfig& data);
    ~TestSession();

    // The configuration, to be changed before a session starts.
    GameConfig content;
    // Ends the last session, as a crash would, and begins another with the same files.
    void Start(const AuthTicket& signedIn = {});

    Container& Scope() const { return *scope_; }
    UserProfile& User() const { return *user_; }
    PlayerProfile& Profile() const { return user_->Profile; }
    BuyingHelper& Buying() const { return *buying_; }
    std::filesystem::path SaveFile() const { return saves_.PathOf(User().SaveName()); }
    template <class Id>
    const CurrencyTemplate& Currency(Id id) const {
        return *Profile().Config().GetCurrencyById(id);
    }
    const CharacterCardTemplate& Card(uint32_t id) const {
        return *Profile().Config().GetCharacterCardById(id);
    }
    const EntityTemplate& Hero(uint32_t id) const { return *Profile().Config().GetEntityById(id); }

    // The events so far, each as "name item quantity"; forgets them.
    std::vector<std::string> TakeEvents();
    void Pass(std::chrono::milliseconds time) {
        LookForUnmarkedChanges();
        clock.passed += time;
    }

    bool hasServices = false;  // that tell the right time at the login

    CapturedLog log;
    TemporaryFolder folder;
    TestClock clock;
    Chance chance{7};
    ListedUi ui;
    SettingsStore settings;
    SettingsStore secrets;
    DeviceSettings device{settings, secrets};
    MemoryResources resources;
    ErrorHandling errors;
    PauseResumeOrRestartSignal pause;
    UserProfileUploadSignal uploads;
    RejoinLevelSignal rejoin;
    ScriptedHttp http;
    GameFeatures features;
    AppLocalNotifications notifications;
    Tasklets tasklets;  // run when the test steps them
    GameAllianceService guilds;
    std::unique_ptr<IVideoAds> videos;  // a service, if there is to be one

  private:
    // A rule that does not mark its change for saving fails the test.
    void LookForUnmarkedChanges();

    GameWebService web_{http};
    const AppConfig deployment_{.GAME_SERVICE_URL = "https://game",
                                .LEADERBOARDS_URL = "https://best"};
    struct Events : Live {
        void On(const AnalyticEvent& event);
        std::vector<std::string> list;
    };

    Saves saves_{folder.Path(), resources};
    std::optional<ServerTime> time_;  // a new program each time
    DeviceFacts facts_{.platform = "Linux"};
    TesselRoot baked_;
    GameConfigHandle config_{{TesselRoot::Default(), baked_, resources, {}}, false};
    LangConfigHandle texts_{{TesselRoot::Default(), baked_, resources, {}}};
    Events events_;
    AnalyticEventSignal analyticEvents_;
    std::unique_ptr<Container> scope_;
    UserProfile* user_ = nullptr;
    BuyingHelper* buying_ = nullptr;
    UnmarkedChanges unmarked_;
};

}  // namespace grindle
