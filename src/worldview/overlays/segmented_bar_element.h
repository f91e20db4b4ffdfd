#pragma once

#include "engine/objects/fields.h"
#include "engine/ui/graphics/graphic.h"
#include "foundation/math/fixed_number.h"

namespace grindle {

class GameConfigHandle;

// A bar of health in its colour, with the shield behind it, and marks between equal portions so
// that a look tells how much it is. Health and shield together may make it longer than the maximum:
// then everything moves closer.
class SegmentedBarElement : public Graphic {
  public:
    SegmentedBarElement() : Graphic(false) {}

    void SetBars(float health, float healthWithShield, float maxHealth);
    void SetBars(FixedNumber health, FixedNumber healthWithShield, FixedNumber maxHealth) {
        SetBars(health.FloatValue(), healthWithShield.FloatValue(), maxHealth.FloatValue());
    }
    float LastHealthWithShield() const { return healthWithShield_; }
    int Divisions() const { return divisions_; }
    float HealthPercent() const { return health_ / static_cast<float>(max_); }
    float ShieldPercent() const { return healthWithShield_ / static_cast<float>(max_); }

    void Inject(Container& scope) override;
    void Draw(SpriteBatch& batch, const Rect& area, Colour tint) override;

    static constexpr auto Fields() {
        return FieldsOf<&SegmentedBarElement::back_, &SegmentedBarElement::shield_>(
            Graphic::Fields());
    }

  private:
    Colour back_ = Colour::Hex(0x1B2036);
    Colour shield_;
    GameConfigHandle* config_ = nullptr;
    float health_ = 0;
    float healthWithShield_ = 0;
    int max_ = 1;
    int divisions_ = 1;
};

}  // namespace grindle
