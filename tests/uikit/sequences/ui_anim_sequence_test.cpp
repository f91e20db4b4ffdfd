#include "uikit/sequences/ui_anim_sequence.h"

#include "engine/ui/canvas/canvas_group.h"
#include "engine/ui/graphics/ui_image.h"
#include "uikit/root_fixture.h"
#include "uikit/sequences/shared_ui_anim_sequence.h"

namespace grindle {
namespace {

class AnimTest : public RootUiTest {
  protected:
    AnimTest() {
        box.Add<UiRect>();
        box.Add<CanvasGroup>();
        anim->ActivationStyle = ActivationStyles::None;
        anim->Reset();  // it has played already, without steps
    }
    UIAnimSequenceStep Step(std::vector<SequenceTypes> types, float duration = 0.5f) {
        UIAnimSequenceStep step;
        step.TargetObject = &box;
        step.SequenceType = std::move(types);
        step.Duration = duration;
        step.Ease = Ease::Linear;
        return step;
    }
    float Alpha() const { return box.Get<CanvasGroup>()->alpha; }
    float X() const { return box.Get<UiRect>()->AnchoredPosition().x; }

    SceneObject& box = engine.Create("box", &root->HudLayer());
    UIAnimSequence* anim = &engine.Create("animation", &root->HudLayer()).Add<UIAnimSequence>();
};

TEST_F(AnimTest, WhatComesInLaterIsAwayFromTheStart) {
    UIAnimSequenceStep fly = Step({SequenceTypes::Fly, SequenceTypes::Fade});
    fly.TravelDistance = 100;
    UIAnimSequenceStep wait;
    wait.SequenceType = {SequenceTypes::Wait};
    wait.Duration = 0.5f;
    anim->Steps = {wait, fly};
    anim->OnTriggerSequence();
    Run(0.25);
    EXPECT_EQ(X(), -100);
    EXPECT_EQ(Alpha(), 0);
    Run(0.5);
    EXPECT_NEAR(X(), -50, 11);
    Run(0.5);
    EXPECT_EQ(X(), 0);
    EXPECT_EQ(Alpha(), 1);
    EXPECT_FALSE(anim->IsPlaying());
}

TEST_F(AnimTest, AStartWhilePlayingBeginsAnewOrIsIgnored) {
    int completed = 0;
    struct Counter : Live {
        int* count;
        void Add() { ++*count; }
    } counter;
    counter.count = &completed;
    anim->OnSequenceComplete.Add(Bind<&Counter::Add>(&counter));
    anim->Steps = {Step({SequenceTypes::Fade})};
    anim->OnTriggerSequence();
    Run(0.25);
    EXPECT_TRUE(anim->OnTriggerSequence());
    EXPECT_EQ(completed, 1);
    Run(0.25);
    EXPECT_LT(Alpha(), 0.8f);
    anim->AllowPlaybackRetrigger = false;
    EXPECT_FALSE(anim->OnTriggerSequence());
    Run(0.5);
    EXPECT_EQ(completed, 2);
}

TEST_F(AnimTest, ResetPutsEverythingBackAndLoopsRepeat) {
    UIAnimSequenceStep grow = Step({SequenceTypes::Scale});
    grow.MotionType = MotionTypes::OutOrTo;
    grow.Scale = glm::vec3(3);
    grow.Loop = true;
    grow.LoopSettings.LoopCount = 2;
    anim->Steps = {grow};
    anim->OnTriggerSequence();
    Run(0.6);
    EXPECT_LT(box.transform.Local().scale.x, 2) << "the second pass";
    Run(0.45);
    EXPECT_EQ(box.transform.Local().scale.x, 3);
    anim->Reset();
    EXPECT_EQ(box.transform.Local().scale.x, 1);
}

TEST_F(AnimTest, ASharedOneMovesTheTargetsOfItsUser) {
    SceneObject prototype("shared");
    auto& own = prototype.Add<UIAnimSequence>();
    own.ActivationStyle = ActivationStyles::None;
    UIAnimSequenceStep fade = Step({SequenceTypes::Fade});
    fade.TargetObject = &prototype;
    own.Steps = {fade};
    prototype.Add<SharedUIAnimSequenceSource>();
    auto& user = engine.Create("user", &root->HudLayer()).Add<SharedUIAnimSequence>();
    user.SourcePrototype = &prototype;
    user.LocalRoot = &box;
    ASSERT_TRUE(user.OnTriggerSequence());
    Run(0.1);
    EXPECT_LT(Alpha(), 0.5f);
    Run(0.5);
    EXPECT_EQ(Alpha(), 1);
}

}  // namespace
}  // namespace grindle
