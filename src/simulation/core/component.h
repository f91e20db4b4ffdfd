#pragma once

#include <initializer_list>

#include "foundation/core/live.h"
#include "foundation/logging/logger.h"

namespace grindle {

class GameConfigCache;
class GameWorld;
class WorldSetup;
struct GameConfig;

// What every part of a match stands on: components of the world, of entities and of effects, and
// script nodes. Made first, then given its world.
class AbstractComponent : public Live {
  public:
    AbstractComponent() = default;
    AbstractComponent(const AbstractComponent&) = delete;
    AbstractComponent& operator=(const AbstractComponent&) = delete;

    virtual void SetParent(GameWorld& world);

    GameWorld* World = nullptr;
    WorldSetup* Setup = nullptr;

    const GameConfig& Config() const;
    const GameConfigCache& ConfigCache() const;

    bool HasLogging() const;
    bool IsVerbose() const;

    // Logs the pieces of a message, which bring their own blanks. Nothing is put together unless
    // somebody reads.
    template <class... T>
    void Log(const T&... pieces) const {
        if (HasLogging()) WriteLog({LogValue(pieces)...});
    }
    template <class... T>
    void LogVerbose(const T&... pieces) const {
        if (IsVerbose()) WriteLog({LogValue(pieces)...});
    }
    template <class... T>
    void Error(const T&... pieces) const {
        WriteError({LogValue(pieces)...});
    }

  private:
    void WriteLog(std::initializer_list<LogValue> pieces) const;
    void WriteError(std::initializer_list<LogValue> pieces) const;
};

// One of the world's ordered components. Each frame they tick in ascending Ordering, equal ones by
// Name; both are part of the match protocol, so renaming a class must not change its Name.
class AbstractWorldComponent : public AbstractComponent {
  public:
    virtual const char* Name() const = 0;
    virtual int Ordering() const { return 0; }
    // Called when all components are attached and sorted, before the first frame.
    virtual void OnComponentsInstalled() {}
    virtual void Tick() {}
};

}  // namespace grindle
