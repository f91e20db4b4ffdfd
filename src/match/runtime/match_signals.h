#pragma once

#include <string>

#include "app/signals/scene_signals.h"
#include "foundation/signals/signal.h"

namespace grindle {

class Entity;
class FlagPointScoredOverlay;
struct EmoteTemplate;

// What the HUD and the running match tell each other. Each level has its own.

class ExitLevelConfirmationSignal : public Signal<> {};
class SendEmoteSignal : public Signal<const EmoteTemplate&> {};
// Points that are seen before they count, and the end of that.
class TemporaryScoreSignal : public Signal<Entity&, int> {};
class TemporaryScoreResetSignal : public Signal<> {};
class FlagPointScoredSignal : public Signal<Entity&, FlagPointScoredOverlay&> {};
class UserTriedWeaponOnCooldown : public Signal<> {};
// A lesson points out a part of the HUD, for so many seconds.
enum class HudPointAt { MyScore };
class HudTutorialPointerSignal : public Signal<HudPointAt, float> {};
// Seconds that the picture has run ahead of the last frame.
class DetectedLatencyIssue : public Signal<float> {};
// The user sees his death again, and no longer.
class UserInstantReplayStarted : public Signal<bool> {};
// Asks for a line in the match: by the announcer, or by a hero. Some are only worth saying at once.
enum class IngameConversationPlayMode { IfFree, Queue };
class IngameConversationSignal
    : public Signal<const std::string&, Entity*, IngameConversationPlayMode> {};

}  // namespace grindle
