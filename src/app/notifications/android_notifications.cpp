/*
 * Turns notices into calls to the Java side and keeps their numbers as a comma list in the
 * device's settings. ClearNotifications cancels what the list names and empties it,
 * EnqueueNotification adds a number for each notice, and FinishedAddingNotifications saves the
 * settings once for the whole batch.
 */
#include "app/notifications/android_notifications.h"

#include <charconv>
#include <chrono>

#include "app/native/native_bridge.h"
#include "app/settings/device_settings.h"
#include "foundation/logging/logger.h"
#include "foundation/text/parsing.h"

namespace grindle {
namespace {

constexpr const char* kManager = "com.quenzel.localnotifications.NotificationManager";
constexpr const char* kActivity = "com.quenzel.grindle.MainActivity";  // that a tap opens
constexpr int32_t kInexact = 0;                                        // saves the battery

int32_t SecondsSince1970(UtcTime time) {
    const auto seconds = std::chrono::floor<std::chrono::seconds>(time).time_since_epoch();
    return static_cast<int32_t>(seconds.count());
}

int32_t NumberOf(const Colour32& colour) {
    // Packs the colour as 0xRRGGBB and leaves alpha out: red 255, green 128 and blue 0 give
    // 0xFF8000.
    return colour.r << 16 | colour.g << 8 | colour.b;
}

}  // namespace

AndroidNotifications::AndroidNotifications(NativeBridge& bridge, DeviceSettings& device,
                                           const Clock& clock)
    : bridge_(bridge), device_(device), clock_(clock), nextId_(SecondsSince1970(clock.UtcNow())) {}

void AndroidNotifications::ClearNotifications() {
    for (const std::string& text : SplitByComma(device_.LocalNotificationIds.Get())) {
        int32_t id = 0;
        const char* end = text.data() + text.size();
        const auto read = std::from_chars(text.data(), end, id);
        // A piece counts only when all of it is a number: "12x" stops before the end, and an empty
        // piece is an error.
        if (read.ec != std::errc() || read.ptr != end) continue;  // the others still count
        bridge_.Call({kManager, "CancelNotification", {id}});
    }
    // Emptied so that the next batch starts a new list and these numbers are not cancelled again.
    device_.LocalNotificationIds.Set("");
}

void AndroidNotifications::EnqueueNotification(const NotificationParameters& notification) {
    const auto delay = std::chrono::duration_cast<std::chrono::milliseconds>(
        notification.notificationUtcTime - clock_.UtcNow());
    Logger::InfoCh("notifications", "LocalNotification in", delay.count() / 1000,
                   "seconds:", notification.body);
    // Numbers go up by one within a run, so that notices made in the same second still differ.
    const int32_t id = nextId_++;
    const std::string ids = device_.LocalNotificationIds.Get();
    // Joined in the form that ClearNotifications splits again: "5" becomes "5,6".
    device_.LocalNotificationIds.Set((ids.empty() ? "" : ids + ",") + std::to_string(id));
    constexpr int32_t kOn = 1;  // sound, vibration and lights
    // The order and types of the arguments are those the Java method is called with. The delay is
    // in milliseconds, and int64_t selects the wide alternative of the variant for it; the other
    // numbers are 32 bits wide.
    bridge_.Call({kManager,
                  "SetNotification",
                  {id, int64_t{delay.count()}, notification.title, notification.body,
                   notification.body, kOn, kOn, kOn, notification.bigIcon, notification.icon,
                   NumberOf(notification.backgroundColour), kInexact, kActivity}});
}

void AndroidNotifications::FinishedAddingNotifications() {
    device_.Save();
}

}  // namespace grindle
