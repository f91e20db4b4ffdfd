#pragma once

#include "gameui/boxes/gacha_box_ui.h"

namespace grindle {

struct RewardTemplate;

// What a place or a step pays: its box, or else its money.
class TournamentRewardPanel : public Component {
  public:
    GachaBoxUi* box = nullptr;
    CurrencySymbol* money = nullptr;

    // Shows a reward; hidden for none.
    void Populate(const RewardTemplate* reward) const;

    static constexpr auto Fields() {
        return FieldsOf<&TournamentRewardPanel::box, &TournamentRewardPanel::money>();
    }
};

}  // namespace grindle
