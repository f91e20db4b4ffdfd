#pragma once

#include "engine/frame/frame_time.h"
#include "engine/ui/graphics/label.h"
#include "meta/economy/rewarding_group.h"
#include "uikit/sequences/ui_anim_sequence.h"

namespace grindle {

class AbstractRewardCard;
class GameAssetLoader;
class GameConfigHandle;
class MetaUi;
class RewardingMoneyStep;
class UnseenRewards;

// Tells rewards one after another, each on a card of its own. Those that were told slide away to
// make room. All of it goes faster while the player holds a finger or the mouse down; a tap hurries
// the card that is being told.
class RewardCardsSequence : public Component {
  public:
    float CardPadding = 20;
    float CardScaleDown = 0.9f;  // size of cards that were told
    float NextCardDelay = 1;
    SceneObject* background = nullptr;
    Label* rewardStepName = nullptr;  // the category, above the cards
    UIAnimSequence* rewardStepIntro = nullptr;
    UIAnimSequence* rewardStepOutro = nullptr;
    SceneObject* container = nullptr;  // holds the cards
    UIAnimSequence* outro = nullptr;
    bool OutroEnabled = true;
    bool WaitForOutro = false;
    bool BackgroundEnabled = false;

    // Tells rewards, if there are any. Ends after the last card, or after the outro if wanted.
    TaskletPtr StartSequence(std::shared_ptr<RewardingGroup> rewards);
    // Tells rewards with all that belongs to it, and destroys itself at the end.
    TaskletPtr StartStandAloneSequence(std::shared_ptr<RewardingGroup> rewards);

    // Skips all rewards, for developers who have seen them often enough.
    void DebugSkip();

    void OnCreate() override;
    void Inject(Container& scope) override;
    void OnUpdate() override;
    void OnDisable() override { hurry_ = nullptr; }

    static constexpr auto Fields() {
        using R = RewardCardsSequence;
        return FieldsOf<&R::CardPadding, &R::CardScaleDown, &R::NextCardDelay, &R::background,
                        &R::rewardStepName, &R::rewardStepIntro, &R::rewardStepOutro, &R::container,
                        &R::outro, &R::OutroEnabled, &R::WaitForOutro, &R::BackgroundEnabled>();
    }

  private:
    Routine ShowSteps(std::shared_ptr<RewardingGroup> rewards);
    Routine StandAlone(std::shared_ptr<RewardingGroup> rewards);
    Routine ShowTrophyRoad(std::shared_ptr<const RewardingMoneyStep> trophies);
    Routine ShowStep(std::shared_ptr<const RewardingStep> step, bool isOnly);
    AbstractRewardCard* FindCard(const RewardingStep& step) const;
    void SlideCards(float distance) const;
    void SetRewardCategory(const std::string& category);

    GameAssetLoader* assets_ = nullptr;
    GameConfigHandle* gameConfig_ = nullptr;
    // What belongs to the signed-in player, if there is one.
    MetaUi* metaUi_ = nullptr;
    UnseenRewards* unseen_ = nullptr;
    std::vector<Weak<SceneObject>> shown_;
    std::string category_;
    float secondsHoldingDown_ = 0;
    bool isNew_ = true;  // a quick click that has brought it hurries nothing
    bool areCardsTold_ = false;
    bool debugSkipping_ = false;
    FrameTime::ScaleRequest hurry_;
};

}  // namespace grindle
