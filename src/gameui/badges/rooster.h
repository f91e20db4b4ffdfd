#pragma once

#include <functional>

#include "uikit/symbols/texts_symbol.h"

namespace grindle {

// A badge that says how many new things wait behind a button or on a card: "!" for one, and nothing
// above nine.
class Rooster : public Component {
  public:
    TextsSymbol* Texts = nullptr;
    SceneObject* NewToggle = nullptr;  // seen while there is something
    float UpdateNSeconds = 1;

    using Query = std::function<int()>;

    void SetCount(int count);
    // The query is asked at once, and again and again; not by all badges in the same frame.
    void SetQueryCallback(Query callback);

    void OnCreate() override { SetCount(0); }
    void OnUpdate() override;

    static constexpr auto Fields() {
        return FieldsOf<&Rooster::Texts, &Rooster::NewToggle, &Rooster::UpdateNSeconds>();
    }

  private:
    Query queryCallback_;
    float lastUpdateTime_ = 0;
    int count_ = -1;
};

}  // namespace grindle
