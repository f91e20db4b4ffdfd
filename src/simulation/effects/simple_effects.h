#pragma once

#include "config/gameplay/effects_movement.h"
#include "foundation/locks/locker.h"
#include "simulation/effects/entity_effect.h"

namespace grindle {

// Changes the numbers of the carrier, such as its speed.
class ValueModiferEffect : public AbstractEntityEffect<ValueModifierEffectTemplate> {
  public:
    using AbstractEntityEffect::AbstractEntityEffect;
    const char* Name() const override { return "ValueModiferEffect"; }
    void SetParent(EffectGroup& group) override;
    void End() override;
};

// Hides the carrier from its enemies, or shows it larger or smaller.
class EntityVisualEffect : public AbstractEntityEffect<VisualModifierEffectTemplate> {
  public:
    using AbstractEntityEffect::AbstractEntityEffect;
    const char* Name() const override { return "EntityVisualEffect"; }
    void SetParent(EffectGroup& group) override;
    void End() override;

  private:
    LockToken invisibility_;
    LockToken scale_;
};

// Makes the player who carries it stop aiming.
class CancelEffect : public AbstractEntityEffect<CancelEffectTemplate> {
  public:
    using AbstractEntityEffect::AbstractEntityEffect;
    const char* Name() const override { return "CancelEffect"; }
    void SetParent(EffectGroup& group) override;
};

// For the HUD: how long the effect still lives, or its push takes.
class BuffDisplayEffect : public AbstractEntityEffect<BuffDisplayEffectTemplate> {
  public:
    using AbstractEntityEffect::AbstractEntityEffect;
    const char* Name() const override { return "BuffDisplayEffect"; }
    void SetParent(EffectGroup& group) override;
    void Tick() override;

    const std::string& GetText() const { return settings.text; }
    int GetPriority() const { return settings.priority; }
    FixedNumber GetTotalTime() const { return totalTime_; }
    FixedNumber GetRemainingTime() const { return remainingTime_; }

  private:
    bool countsPush_ = false;
    FixedNumber totalTime_;
    FixedNumber remainingTime_;
};

// The two screen effects are for the carrier's screen alone.
class ScreenFlashEffect : public AbstractEntityEffect<ScreenFlashEffectTemplate> {
  public:
    using AbstractEntityEffect::AbstractEntityEffect;
    const char* Name() const override { return "ScreenFlashEffect"; }
    const std::string& GetColor() const { return settings.color; }
};
class ScreenVignetteEffect : public AbstractEntityEffect<ScreenVignetteEffectTemplate> {
  public:
    using AbstractEntityEffect::AbstractEntityEffect;
    const char* Name() const override { return "ScreenVignetteEffect"; }
    const std::string& GetColor() const { return settings.colorTint; }
    ScreenEffectVignetteType GetVignetteType() const { return settings.vignetteType; }
};

}  // namespace grindle
