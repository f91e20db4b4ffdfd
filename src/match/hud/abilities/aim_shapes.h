#pragma once

#include <vector>

#include "engine/ui/graphics/ui_image.h"
#include "engine/ui/ui_rect.h"
#include "match/hud/abilities/shown_aim.h"

namespace grindle {

// One form of aim on the floor around the hero. Its object is there while the user aims like that,
// and every part of it may be missing.
class AimShape : public Component {
  public:
    SceneObject* cooldownActive = nullptr;    // while the weapon waits
    SceneObject* cooldownInActive = nullptr;  // while it is ready

    // Shows, once for each weapon, what does not change while it is aimed.
    virtual void Fit(const ShownAim&) {}
    virtual void Show(const ShownAim& aim, glm::vec3 hero) = 0;

    static constexpr auto Fields() {
        return FieldsOf<&AimShape::cooldownActive, &AimShape::cooldownInActive>();
    }

  protected:
    void ShowWaiting(bool waits) const;
    // Turns the object along the floor.
    void Turn(FVector direction) const;
};

// An aim in the form of a slice of a disc.
class ConeAimer : public AimShape {
  public:
    std::vector<UiImage*> coneAimSlices;  // the first is 4 units wide, and others in proportion
    UiImage* coneCooldownFill = nullptr;

    void OnCreate() override;
    void Fit(const ShownAim& aim) override;
    void Show(const ShownAim& aim, glm::vec3 hero) override;

    static constexpr auto Fields() {
        return FieldsOf<&ConeAimer::coneAimSlices, &ConeAimer::coneCooldownFill>(
            AimShape::Fields());
    }

  private:
    std::vector<float> proportions_;
};

// An aim at an area that the hero throws something into.
class LocationalAimer : public AimShape {
  public:
    SceneObject* locationalSize = nullptr;  // what grows with the area; none: its own object
    SceneObject* locationalCooldownFill = nullptr;

    void Fit(const ShownAim& aim) override;
    void Show(const ShownAim& aim, glm::vec3 hero) override;

    static constexpr auto Fields() {
        return FieldsOf<&LocationalAimer::locationalSize, &LocationalAimer::locationalCooldownFill>(
            AimShape::Fields());
    }
};

// An aim in the form of a strip, as long as the weapon reaches.
class DirectionAimer : public AimShape {
  public:
    // The colour of a weapon from so much heat on. The first that fits counts.
    struct HeatUpColorSwitch {
        float minPercent = 0;
        Colour color;

        static constexpr auto Fields() {
            return FieldsOf<&HeatUpColorSwitch::minPercent, &HeatUpColorSwitch::color>();
        }
    };

    UiRect* directionSize = nullptr;
    // Images that fill one after the other.
    UiImage* directionCooldownFill = nullptr;
    UiImage* directionCooldownFillPart2 = nullptr;
    UiImage* directionHeatUpFill = nullptr;
    std::vector<UiImage*> directionHeatUpTint;
    std::vector<HeatUpColorSwitch> heatUpColorSwitch;

    void Show(const ShownAim& aim, glm::vec3 hero) override;

    static constexpr auto Fields() {
        using D = DirectionAimer;
        return FieldsOf<&D::directionSize, &D::directionCooldownFill,
                        &D::directionCooldownFillPart2, &D::directionHeatUpFill,
                        &D::directionHeatUpTint, &D::heatUpColorSwitch>(AimShape::Fields());
    }

  private:
    void Fill(float ready) const;
    void ShowHeat(float heat);

    float heat_ = 0;
};

}  // namespace grindle
