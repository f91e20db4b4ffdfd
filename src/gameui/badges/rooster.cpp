#include "gameui/badges/rooster.h"

#include <algorithm>

#include "engine/frame/engine.h"
#include "foundation/text/number_text.h"
#include "scenekit/objects/sceno_object_utils.h"

namespace grindle {
namespace {

std::string TextOf(int count) {
    if (count < 1) return "";
    if (count == 1) return "!";
    return count > 9 ? "9+" : AddCommasToInt(count);
}

}  // namespace

void Rooster::SetCount(int count) {
    count = std::max(count, 0);
    if (count == std::exchange(count_, count)) return;
    if (Texts) Texts->SetText(TextOf(count));
    SetActiveIfExists(NewToggle, count > 0);
}

void Rooster::SetQueryCallback(Query callback) {
    constexpr float kSpread = 0.25f;
    queryCallback_ = std::move(callback);
    lastUpdateTime_ = GetEngine().chance.Range(-kSpread, kSpread);
    if (queryCallback_) SetCount(queryCallback_());
}

void Rooster::OnUpdate() {
    lastUpdateTime_ += GetEngine().time.delta;
    if (!queryCallback_ || lastUpdateTime_ < UpdateNSeconds) return;
    lastUpdateTime_ = 0;
    SetCount(queryCallback_());
}

}  // namespace grindle
