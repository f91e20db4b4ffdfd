/*
 * Follows one batch of notifications to a recording bridge. The batch runs from ClearNotifications
 * through EnqueueNotification to FinishedAddingNotifications; the ids of the last batch are taken
 * back first, then the new one is set and its id stored for the next time.
 */
#include "app/notifications/android_notifications.h"

#include <gtest/gtest.h>

#include "app/native/native_bridge.h"
#include "app/settings/device_settings.h"
#include "support/captured_log.h"
#include "support/test_clock.h"

namespace grindle {
namespace {

// A batch takes back what an earlier run has left, whatever else stands among its numbers.
TEST(AndroidNotifications, ReplaceThoseOfTheLastBatch) {
    const CapturedLog log;
    SettingsStore store;
    DeviceSettings device(store, store);
    // The "x" is no number and is skipped, so 7 and 8 give two calls and the new notification a
    // third.
    device.LocalNotificationIds.Set("7,x,8");
    RecordedNativeBridge bridge;
    const TestClock clock;
    AndroidNotifications notifications(bridge, device, clock);

    notifications.ClearNotifications();
    notifications.EnqueueNotification(
        {.title = "Box",
         .body = "It is open.",
         .notificationUtcTime = clock.UtcNow() - std::chrono::seconds(2),
         .backgroundColour = Colour32(255, 128, 0, 7)});
    notifications.FinishedAddingNotifications();
    ASSERT_EQ(bridge.calls.size(), 3u);
    EXPECT_EQ(bridge.calls[0].arguments, std::vector<NativeCall::Argument>{7});
    EXPECT_EQ(bridge.calls[1].arguments, std::vector<NativeCall::Argument>{8});
    const NativeCall& set = bridge.calls[2];
    ASSERT_EQ(set.arguments.size(), 13u);
    // The time is sent as milliseconds from now. Two seconds ago is -2000, and it is not raised to
    // zero.
    EXPECT_EQ(set.arguments[1], NativeCall::Argument(int64_t{-2000}));
    // Red, green and blue in one number: 255 * 65536 + 128 * 256 + 0 = 16744448. The alpha of 7 is
    // left out.
    EXPECT_EQ(set.arguments[10], NativeCall::Argument(16744448));
    EXPECT_EQ(device.LocalNotificationIds.Get(),
              std::to_string(std::get<int32_t>(set.arguments[0])));
}

}  // namespace
}  // namespace grindle
