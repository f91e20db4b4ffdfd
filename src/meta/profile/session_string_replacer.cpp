/*
 * Fills the table of placeholder texts in two steps: what config, device and program tell is there
 * at any time after Inject, what concerns the player only once his profile is loaded. Existing
 * entries with the same keys are overwritten, others stay.
 */
#include "meta/profile/session_string_replacer.h"

#include "app/config/game_config_handle.h"
#include "app/constants/app_config.h"
#include "app/language/locale_key_map.h"
#include "config/gameplay/gameplay_settings.h"
#include "config/meta/arenas.h"
#include "engine/container/container.h"
#include "engine/services/device_facts.h"
#include "foundation/platform/app_version.h"
#include "meta/arenas/player_arenas.h"
#include "meta/economy/player_monies.h"
#include "meta/profile/user_profile.h"
#include "simulation/core/world_setup.h"

namespace grindle {

void StandardSessionStringReplacer::Inject(Container& scope) {
    scope.Get(user_, gameConfig_, device_);
}

void StandardSessionStringReplacer::SetStandardReplacers(Replacements& texts) const {
    const auto& gameplay = gameConfig_->Data().GameplaySettings;
    texts["country"] = GetSystemIso6391Key(*device_, "en");
    texts["appVersion"] = kAppVersion;
    texts["version"] = kAppVersion;
    texts["env"] = AppConfig::DEFAULT_ENVIRONMENT;
    texts["os"] = device_->operatingSystem;
    texts["device"] = device_->model.empty() ? "unknown" : device_->model;
    texts["new-line"] = "\n";
    texts["engineVersion"] = WorldSetup::VERSION;
    texts["cmsVersion"] = gameConfig_->Version();
    texts["gameplayVersion"] = gameplay ? gameplay->gameplayVersion : "NULL";
    // Before loading, the player's four keys are not touched, so a table that is used again keeps
    // what it held for them.
    if (!user_->IsLoaded()) return;
    PlayerProfile& profile = user_->Profile;
    const TrophyDivision* division = profile.Arenas.TrophiesDivision();
    texts["name"] = profile.Name();
    texts["varnel"] = profile.Varnel();
    // A player without a division still gets the key, with an empty text, so that the placeholder
    // can be replaced.
    texts["division"] = division ? division->id : "";
    texts["trophies"] = std::to_string(profile.Monies.Trophies());
}

}  // namespace grindle
