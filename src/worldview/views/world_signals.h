#pragma once

#include <string>

#include "foundation/signals/signal.h"

namespace grindle {

class Entity;
class FlagPointScoredOverlay;

// What is seen of a world tells the HUD and the announcer. Each world has its own.

// Points that are seen before they count, and the end of that.
class TemporaryScoreSignal : public Signal<Entity&, int> {};
class TemporaryScoreResetSignal : public Signal<> {};
class FlagPointScoredSignal : public Signal<Entity&, FlagPointScoredOverlay&> {};
// The user sees his death again, and no longer.
class UserInstantReplayStarted : public Signal<bool> {};
// Asks for a line in the match: by the announcer, or by a hero. Some are only worth saying at once.
enum class IngameConversationPlayMode { IfFree, Queue };
class IngameConversationSignal
    : public Signal<const std::string&, Entity*, IngameConversationPlayMode> {};

}  // namespace grindle
