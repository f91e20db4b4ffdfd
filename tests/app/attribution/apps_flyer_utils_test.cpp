/*
 * Checks with a recording service how often AppsFlyerUtils starts attribution, depending on the
 * device switch and the configured key. Each case has its own store, service and container, so no
 * start is carried over to the next.
 */
#include "app/attribution/apps_flyer_utils.h"

#include <gtest/gtest.h>

#include "app/constants/app_config.h"
#include "app/settings/device_settings.h"
#include "engine/container/container.h"

namespace grindle {
namespace {

TEST(AppsFlyerUtils, StartsTheServiceWhereItIsWantedAndAllowed) {
    const struct {
        const char* key;
        bool enabled;
        size_t starts;
    } cases[] = {{"key", true, 1}, {"key", false, 0}, {"", true, 0}};
    for (const auto& test : cases) {
        SettingsStore store;
        DeviceSettings device(store, store);
        device.AppsFlyerEnabled.Set(test.enabled);
        const AppConfig deployment{.ATTRIBUTION_KEY = test.key};
        RecordedAttributionService service;
        Container app;
        app.Install([&] {
            app.BindInstance(device);
            app.BindInstance(deployment);
            app.BindInstance(service).As<AttributionService>();
            // Eager makes the object during Install. Nothing here asks the container for it, so
            // without this no start would be recorded.
            app.BindSingle<AppsFlyerUtils>().Eager();
        });
        ASSERT_EQ(service.starts.size(), test.starts);
        if (test.starts > 0) {
            EXPECT_EQ(service.starts[0].key, "key");
        }
    }
}

}  // namespace
}  // namespace grindle
