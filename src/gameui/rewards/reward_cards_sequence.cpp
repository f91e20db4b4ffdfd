/*
 * Plays the steps of a rewarding group as a row of cards. ShowSteps goes through them in order,
 * and ShowStep finds a prototype, slides older cards aside, runs the new card and marks its step
 * as seen. Trophies may be held back for a screen of their own after the cards and the outro.
 * Meanwhile OnUpdate watches the pointer and asks for faster time through hurry_, which ShowStep
 * gives up between cards unless the player keeps holding.
 */
#include "gameui/rewards/reward_cards_sequence.h"

#include <algorithm>

#include "app/assets/game_asset_loader.h"
#include "app/config/game_config_handle.h"
#include "config/rules/ui_measures.h"
#include "config/ui/menu.h"
#include "engine/frame/engine.h"
#include "engine/tweens/properties.h"
#include "engine/ui/ui_rect.h"
#include "foundation/logging/logger.h"
#include "gameui/rewards/abstract_reward_card.h"
#include "gameui/utils/reveal.h"
#include "meta/economy/rewarding_steps.h"
#include "meta/economy/unseen_rewards.h"
#include "meta/meta_ui.h"
#include "scenekit/objects/sceno_object_utils.h"

namespace grindle {
namespace {

template <class Step>
bool Is(const RewardingStep& step) {
    return dynamic_cast<const Step*>(&step) != nullptr;
}
bool IsTrophies(const RewardingStep& step) {
    const auto* money = dynamic_cast<const RewardingMoneyStep*>(&step);
    return money && money->IsTrophies();
}

// Pairs a test with the config getter for the card's asset. In the list below, trophies must come
// before money: a trophy step passes the money test too and would get the plain currency card.
struct CardKind {
    bool (*shows)(const RewardingStep& step);
    const ScenoAsset* (UIRewardingConfig::*asset)() const;
};
// Kinds of cards, of which the first that fits is taken.
constexpr CardKind kKinds[] = {
    {Is<RewardingHeroXpStep>, &UIRewardingConfig::heroLevelingRewardCard},
    {IsTrophies, &UIRewardingConfig::trophyRewardCard},
    {Is<RewardingMoneyStep>, &UIRewardingConfig::currencyRewardCard},
    {Is<RewardingPlayerXpStep>, &UIRewardingConfig::playerLevelRewardCard},
    {Is<RewardingArenaProgressStep>, &UIRewardingConfig::arenaProgressRewardCard},
    {Is<RewardingCharacterCardGainedStep>, &UIRewardingConfig::characterCardRewardCard},
};

}  // namespace

void RewardCardsSequence::OnCreate() {
    // These are started from code through OnTriggerSequence, so they get no activation of their
    // own.
    for (UIAnimSequence* each : {rewardStepIntro, rewardStepOutro, outro}) {
        if (each) each->ActivationStyle = ActivationStyles::None;
    }
}

void RewardCardsSequence::Inject(Container& scope) {
    scope.Get(assets_, gameConfig_);
    // These two may be null and are tested before use, unlike the two above.
    scope.Find(metaUi_, unseen_);
}

void RewardCardsSequence::DebugSkip() {
    constexpr float kSkipping = 20;
    // Keeps OnUpdate and ShowStep from dropping the request, so the speed lasts past the end of a
    // card.
    debugSkipping_ = true;
    hurry_ = GetEngine().time.RequestScale(kSkipping);
}

void RewardCardsSequence::OnUpdate() {
    if (std::exchange(isNew_, false)) return;
    Engine& engine = GetEngine();
    if (!IsPointerDown(engine.input)) {
        secondsHoldingDown_ = 0;
        // While cards are still being told, letting go keeps the speed, so a tap hurries the
        // current card to its end, where ShowStep drops it.
        if (areCardsTold_ && !debugSkipping_) hurry_ = nullptr;
        return;
    }
    constexpr float kHurried = 4;
    secondsHoldingDown_ += engine.time.delta;
    // A request that is already held is kept, so pressing does not slow DebugSkip from 20 to 4.
    if (!hurry_) hurry_ = engine.time.RequestScale(kHurried);
}

TaskletPtr RewardCardsSequence::StartSequence(std::shared_ptr<RewardingGroup> rewards) {
    SetActiveIfExists(background, BackgroundEnabled);
    return StartRoutine(ShowSteps(std::move(rewards)));
}

TaskletPtr RewardCardsSequence::StartStandAloneSequence(std::shared_ptr<RewardingGroup> rewards) {
    // WaitForOutro makes ShowSteps last until the outro is over; otherwise the fade and the
    // Destroy in StandAlone would cut it off.
    OutroEnabled = WaitForOutro = BackgroundEnabled = true;
    SetActiveIfExists(background, true);
    return StartRoutine(StandAlone(std::move(rewards)));
}

Routine RewardCardsSequence::StandAlone(std::shared_ptr<RewardingGroup> rewards) {
    co_await ShowSteps(std::move(rewards));
    if (background) {
        GetEngine().tweens.Start(To(AlphaOf(*background), 0, {.seconds = 0.3}));
        co_await Seconds{0.3};
    }
    Object().Destroy();
}

Routine RewardCardsSequence::ShowSteps(std::shared_ptr<RewardingGroup> rewards) {
    // A null group counts as one without steps; the outro still runs.
    const RewardingGroup::Steps steps =
        rewards ? rewards->GetCollatedSteps() : RewardingGroup::Steps();
    if (rewardStepName) rewardStepName->SetText("");
    const auto& config = RewardingUiOf(gameConfig_->Data());
    std::shared_ptr<const RewardingMoneyStep> onTheRoad;
    for (const auto& step : steps) {
        // Without the dialog's asset or metaUi_, trophies go through ShowStep like other steps and
        // get a card.
        if (config.trophyRewardDialog() && metaUi_ && IsTrophies(*step)) {
            onTheRoad = std::dynamic_pointer_cast<const RewardingMoneyStep>(step);
        } else {
            co_await ShowStep(step, steps.size() == 1);
        }
    }
    areCardsTold_ = true;
    SetRewardCategory("");
    if (outro && OutroEnabled) {
        outro->OnTriggerSequence();
        while (WaitForOutro && outro->IsPlaying()) co_await NextFrame{};
    }
    if (onTheRoad) co_await ShowTrophyRoad(onTheRoad);
}

// Trophies have a screen of their own, where it exists.
Routine RewardCardsSequence::ShowTrophyRoad(std::shared_ptr<const RewardingMoneyStep> trophies) {
    const int before = trophies->MoneyBefore.amount;
    // Shared with the callback, which can then still write to it if this routine has ended first.
    const auto told = std::make_shared<bool>(false);
    const MetaUi::Done done = [told] { *told = true; };
    metaUi_->ShowTrophies(before, std::max(0, before + trophies->Money.amount), done);
    while (!*told) co_await NextFrame{};
    if (unseen_) unseen_->WasSeen(*trophies);
}

AbstractRewardCard* RewardCardsSequence::FindCard(const RewardingStep& step) const {
    const auto& config = RewardingUiOf(gameConfig_->Data());
    for (const CardKind& kind : kKinds) {
        if (kind.shows(step)) return assets_->Load<AbstractRewardCard>((config.*kind.asset)());
    }
    return nullptr;
}

Routine RewardCardsSequence::ShowStep(std::shared_ptr<const RewardingStep> step, bool isOnly) {
    const AbstractRewardCard* prototype = FindCard(*step);
    if (!prototype) {
        Logger::Warn("RewardCardsSequence step:", step->Name,
                     "- no matching card prototype found.");
        co_return;
    }
    if (!shown_.empty()) {
        // Makes room for the width of the coming card: 200 wide with a padding of 20 moves the
        // others by 220.
        SlideCards(prototype->Object().Get<UiRect>()->GetPlacement().sizeDelta.x + CardPadding);
        co_await Seconds{0.5};
    }
    AbstractRewardCard* card =
        assets_->InstantiateInjected(prototype, container ? container : &Object());
    // The card may be destroyed during the waits below, so it is held weakly and checked before it
    // is scaled.
    const Weak<SceneObject> object = &card->Object();
    shown_.push_back(object);
    SetRewardCategory(step->CategoryName);
    co_await card->StartSequence(step);
    // Marked only after the card is done, so a sequence that is broken off leaves the step unseen.
    if (unseen_) unseen_->WasSeen(*step);
    constexpr float kHeldForGood = 0.5f;
    // A released tap counts as 0 seconds, so its speed ends with this card. A hold of half a
    // second or more carries over to the next.
    if (!debugSkipping_ && secondsHoldingDown_ < kHeldForGood) hurry_ = nullptr;
    co_await Seconds{NextCardDelay};
    // A card that is alone keeps its full size, and a CardScaleDown of 0 or less turns shrinking
    // off.
    if (isOnly || !object || CardScaleDown <= 0) co_return;
    GetEngine().tweens.Start(
        To(ScaleOf(*object.Get()), glm::vec3(CardScaleDown), {.seconds = 0.5}));
}

// The row of cards keeps to the middle. The newest three stay in sight, if they have room beside
// the next one.
void RewardCardsSequence::SlideCards(float distance) const {
    // Lowered until the cards in sight and the next one fit: at a distance of 220, three need 880,
    // so a row 800 wide keeps two.
    size_t inSight = 3;
    if (UiRect* row = container ? container->Get<UiRect>() : nullptr) {
        while (inSight > 1 && distance * static_cast<float>(inSight + 1) > row->Size().x) --inSight;
        // Half a distance for each older card in sight makes up for their slide to the left: two
        // cards at 220 move the row by 220.
        const float wanted = distance * static_cast<float>(std::min(shown_.size(), inSight)) / 2;
        // Keeps the newest card within the row's width: in a row 300 wide, a wanted 110 is cut to
        // 40.
        const float room = std::max(0.0f, (row->Size().x - distance) / 2);
        GetEngine().tweens.Start(To(AnchoredPlaceOf(*row),
                                    {std::min(wanted, room), row->AnchoredPosition().y},
                                    {.seconds = 1, .ease = Ease::OutQuart}));
    }
    for (size_t i = 0; i < shown_.size(); ++i) {
        if (!shown_[i]) continue;
        // With 5 cards shown and 3 in sight, cards 0 and 1 are hidden and 2 to 4 slide on.
        if (i + inSight < shown_.size()) {
            shown_[i]->SetActive(false);
        } else {
            GetEngine().tweens.Start(To(AnchoredPlaceOf(*shown_[i]->Get<UiRect>()), {-distance, 0},
                                        {.seconds = 1, .ease = Ease::OutQuart, .relative = true}));
        }
    }
}

void RewardCardsSequence::SetRewardCategory(const std::string& category) {
    // The exchange stores the new category and returns the old one, so steps in a row with the
    // same category start the intro once.
    if (std::exchange(category_, category) == category) return;
    if (category.empty()) {
        // With an outro, the text is left in place for it to play on; it is cleared here only if
        // there is none.
        if (rewardStepOutro) {
            rewardStepOutro->OnTriggerSequence();
        } else if (rewardStepName) {
            rewardStepName->SetText("");
        }
        return;
    }
    if (rewardStepName) rewardStepName->SetText(category);
    if (rewardStepIntro) rewardStepIntro->OnTriggerSequence();
}

}  // namespace grindle
