#pragma once

#include "engine/objects/fields.h"

namespace grindle {

// Elements that look different the more room there is: 0 is the least, 1 the most.
class IStretchyContent {
  public:
    virtual float StretchPercent() const = 0;
    virtual void SetStretchPercent(float percent) = 0;

  protected:
    ~IStretchyContent() = default;
};

// Moves, fades and scales its element between two layouts. It only fades in over the second half of
// the way. What only one of the layouts has is left alone.
class StretchyContent : public Component, public IStretchyContent {
  public:
    struct SavedLayout {
        bool savedPosition = false;
        glm::vec2 anchoredPosition{0};
        float alpha = -1;  // below 0 there is none
        float scale = -1;

        static constexpr auto Fields() {
            using S = SavedLayout;
            return FieldsOf<&S::savedPosition, &S::anchoredPosition, &S::alpha, &S::scale>();
        }
    };
    bool usePosition = false;
    bool useAlpha = false;
    bool useScale = false;
    SavedLayout collapsed;
    SavedLayout expanded;

    float StretchPercent() const override { return stretchPercent_; }
    void SetStretchPercent(float percent) override;

    static constexpr auto Fields() {
        using S = StretchyContent;
        return FieldsOf<&S::usePosition, &S::useAlpha, &S::useScale, &S::collapsed, &S::expanded>();
    }

  private:
    void Draw() const;

    float stretchPercent_ = -1;  // never set
};

}  // namespace grindle
