#pragma once

#include "gameui/portraits/entity_portrait_panel.h"
#include "gameui/portraits/portrait_3d_panel.h"
#include "gameui/rewards/character_card_reward_card.h"
#include "gameui/rewards/money_reward_cards.h"
#include "gameui/rewards/reward_screen_background_scale.h"
#include "gameui/rewards/screens/abstract_reward_screen.h"

namespace grindle {

// The screens show in full size what the cards of a row show in passing.

class CurrencyRewardScreen : public AbstractRewardScreen {
  public:
    CurrencyRewardCard* gain = nullptr;

    static constexpr auto Fields() {
        return FieldsOf<&CurrencyRewardScreen::gain>(AbstractRewardScreen::Fields());
    }

  protected:
    Routine PopulateAnimated(std::shared_ptr<const RewardingStep> step) override;
};

// The screen of a weapon: that itself, and how far its copies lead.
class CharacterCardRewardScreen : public AbstractRewardScreen {
  public:
    CharacterCardRewardCard* gain = nullptr;
    Portrait3DPanel* portraitView = nullptr;

    static constexpr auto Fields() {
        using S = CharacterCardRewardScreen;
        return FieldsOf<&S::gain, &S::portraitView>(AbstractRewardScreen::Fields());
    }

  protected:
    void OnBeforeIntroAni(const RewardingStep& step) override;
    Routine PopulateAnimated(std::shared_ptr<const RewardingStep> step) override;
};

// The screen of a hero whom the player did not have. The intro decides when he is seen.
class CharacterUnlockedRewardScreen : public AbstractRewardScreen {
  public:
    EntityPortraitPanel* portrait = nullptr;
    Portrait3DPanel* portrait3D = nullptr;
    Label* nameTxt = nullptr;

    void Inject(Container& scope) override { scope.Get(scaleSignal_); }

    static constexpr auto Fields() {
        using S = CharacterUnlockedRewardScreen;
        return FieldsOf<&S::portrait, &S::portrait3D, &S::nameTxt>(AbstractRewardScreen::Fields());
    }

  protected:
    void OnBeforeIntroAni(const RewardingStep& step) override;
    Routine PopulateAnimated(std::shared_ptr<const RewardingStep>) override { co_return; }
    void OnOutroAniStarted() override { scaleSignal_->Dispatch(1); }

  private:
    RewardScreenBackgroundScaleSignal* scaleSignal_ = nullptr;
};

}  // namespace grindle
