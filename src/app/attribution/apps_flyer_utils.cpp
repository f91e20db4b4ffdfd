/*
 * Starts attribution during injection, unless a condition for it is not met.
 */
#include "app/attribution/apps_flyer_utils.h"

#include "app/constants/app_config.h"
#include "app/settings/device_settings.h"
#include "engine/container/container.h"
#include "foundation/platform/developer_run.h"

namespace grindle {

void AppsFlyerUtils::Inject(Container& scope) {
    // A container may have no AppConfig; that is treated like a deployment without a key, and
    // nothing starts.
    const auto* deployment = scope.Find<const AppConfig>();
    if (!deployment || deployment->ATTRIBUTION_KEY.empty()) return;
    if (!scope.Get<DeviceSettings>().AppsFlyerEnabled.Get()) return;
    scope.Get<AttributionService>().Begin(
        {deployment->ATTRIBUTION_KEY, AppConfig::APP_BUNDLE_ID, IsDeveloperRun()});
}

}  // namespace grindle
