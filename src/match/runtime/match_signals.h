#pragma once

#include "foundation/signals/signal.h"

namespace grindle {

struct EmoteTemplate;

// What the HUD and the running match tell each other. Each level has its own.

class ExitLevelConfirmationSignal : public Signal<> {};
class SendEmoteSignal : public Signal<const EmoteTemplate&> {};
class UserTriedWeaponOnCooldown : public Signal<> {};
// A lesson points out a part of the HUD, for so many seconds.
enum class HudPointAt { MyScore };
class HudTutorialPointerSignal : public Signal<HudPointAt, float> {};
// Seconds that the picture has run ahead of the last frame.
class DetectedLatencyIssue : public Signal<float> {};

}  // namespace grindle
