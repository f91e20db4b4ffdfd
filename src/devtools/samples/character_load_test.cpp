/*
 * Runs a test scene in which buttons add heroes, remove them, swap their kind or change their
 * animation, while a label shows the count and the frame rate. Add fills a grid row by row from
 * currentX_ and currentY_, and animators_ collects what the other actions work on. RemoveAll puts
 * both back to the start.
 */
#include "devtools/samples/character_load_test.h"

#include <cmath>

#include "engine/frame/engine.h"
#include "foundation/logging/log_value.h"

namespace grindle {

void CharacterLoadTest::OnWake() {
    if (add) add->clicked.Add(Bind<&CharacterLoadTest::Add>(this));
    if (removeAll) removeAll->clicked.Add(Bind<&CharacterLoadTest::RemoveAll>(this));
    if (toggleAnimation) {
        toggleAnimation->clicked.Add(Bind<&CharacterLoadTest::ToggleAnimation>(this));
    }
    if (switchCharacter) {
        switchCharacter->clicked.Add(Bind<&CharacterLoadTest::SwitchCharacter>(this));
    }
}

void CharacterLoadTest::Add() {
    const SceneObject* original = usingPrototype1_ ? prototype1 : prototype2;
    if (original) {
        SceneObject& hero = GetEngine().Instantiate(*original, root);
        hero.transform.SetLocal({{currentX_, 0, currentY_}, glm::quat(1, 0, 0, 0)});
        hero.FindAll(animators_);
    }
    // With the default values a row holds 21 heroes, at 0 to 100; at 105 the next row begins, 5
    // further along the third axis.
    currentX_ += spacing;
    if (currentX_ <= maxX) return;
    currentX_ = 0;
    currentY_ += spacing;
}

void CharacterLoadTest::RemoveAll() {
    if (root) {
        for (SceneObject* hero : root->Children()) hero->Destroy();  // when the frame ends
    }
    animators_.clear();
    currentX_ = currentY_ = 0;
}

void CharacterLoadTest::ToggleAnimation() {
    animationPosing_ = !animationPosing_;
    for (Animator* animator : animators_) {
        animator->SetBool("isCharacterPosing", animationPosing_);
    }
}

void CharacterLoadTest::SwitchCharacter() {
    usingPrototype1_ = !usingPrototype1_;
    // Read before RemoveAll, which empties the list.
    const size_t count = animators_.size();
    RemoveAll();
    for (size_t i = 0; i < count; ++i) Add();
}

void CharacterLoadTest::OnUpdate() {
    const float seconds = GetEngine().time.delta;
    ++fpsCounting_;
    fpsCounter_ += seconds;
    if (fpsCounter_ >= 1) {
        fps_ = std::exchange(fpsCounting_, 0);
        // Keeps the fraction: 1.02 leaves 0.02 for the next second. After a stall of 2.3 seconds
        // 0.3 remains, so there is one update and no catching up.
        fpsCounter_ -= std::floor(fpsCounter_);
    }
    if (!displayText) return;
    displayText->SetText(
        std::string("Animation: ") + (animationPosing_ ? "ALL BONES" : "FILTERED BONES") +
        ", \nCount: " + std::to_string(animators_.size()) +
        "\ndeltaTime: " + LogValue(seconds).ToString() + "\nFPS: " + std::to_string(fps_));
}

}  // namespace grindle
