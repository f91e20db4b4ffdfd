#pragma once

#include "engine/ui/layout/layout.h"
#include "engine/ui/ui_rect.h"

namespace grindle {

// Makes its element as large as what is in it wishes. It is for elements whose parent does not
// place them anyway.
class ContentFitter : public Component {
  public:
    enum class Fit { Free, Min, Preferred };

    void Apply(int axis);

    void OnEnable() override { RequestLayout(*this); }

    static constexpr auto Fields() {
        return FieldsOf<&ContentFitter::width_, &ContentFitter::height_>();
    }

  private:
    Fit width_ = Fit::Free;
    Fit height_ = Fit::Free;
};

// Keeps the width of its element in a proportion to the height.
class AspectFitter : public Component, public RectListener {
  public:
    enum class Mode {
        WidthLeads,   // the height follows
        HeightLeads,  // the width follows
        Inside,       // as large as fits into the parent
        Around,       // as small as covers the parent
    };

    void Set(Mode mode, float ratio);
    void SetRatio(float ratio) { Set(mode_, ratio); }

    void OnEnable() override { OnRectResized(); }
    void OnRectResized() override;

    static constexpr auto Fields() {
        return FieldsOf<&AspectFitter::mode_, &AspectFitter::ratio_>();
    }

  private:
    Mode mode_ = Mode::Inside;
    float ratio_ = 1;
};

}  // namespace grindle
