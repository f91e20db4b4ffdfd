#pragma once

#include <vector>

#include "engine/tweens/tween.h"
#include "uikit/controls/button_symbol.h"

namespace grindle {

// Buttons that each have a content, of which one is shown.
class TabbedUI : public Component {
  public:
    static constexpr int kNone = -1;

    std::vector<ButtonSymbol*> tabs;
    std::vector<SceneObject*> tabContents;
    ButtonSymbol* DefaultTab = nullptr;  // chosen at the start, unless code was faster
    bool HideWhenActive = false;         // the button of the chosen tab

    Signal<int> TabChanged;

    void SetTab(int index);
    // Chooses a tab by its button; one that is not among the tabs chooses none.
    void SetTab(ButtonSymbol& button);
    int CurrentTabIndex() const { return currentIndex_; }
    ButtonSymbol* CurrentTab() const { return GetTab(currentIndex_); }
    SceneObject* CurrentContent() const;
    ButtonSymbol* GetTab(int index) const;

    void OnWake() override;
    void OnStart() override;

    static constexpr auto Fields() {
        using T = TabbedUI;
        return FieldsOf<&T::tabs, &T::tabContents, &T::DefaultTab, &T::HideWhenActive>();
    }

  protected:
    virtual void HideContentToGoToIndex(SceneObject& content, int indexFrom, int indexTo);
    virtual void ShowContentToComeFromIndex(SceneObject& content, int indexFrom, int indexTo);

  private:
    void SetCurrentActive(bool active) const;

    int currentIndex_ = kNone;
};

// The contents slide past while they change. The first one is just there.
class AnimatedTabbedUI : public TabbedUI {
  public:
    float AnimationMoveAmount = 0;
    float AnimationSeconds = 0;

    static constexpr auto Fields() {
        using A = AnimatedTabbedUI;
        return FieldsOf<&A::AnimationMoveAmount, &A::AnimationSeconds>(TabbedUI::Fields());
    }

  protected:
    void HideContentToGoToIndex(SceneObject& content, int indexFrom, int indexTo) override;
    void ShowContentToComeFromIndex(SceneObject& content, int indexFrom, int indexTo) override;

  private:
    // Tweens of an earlier change would take the content away again.
    void EndTweens(SceneObject& content) const;
    bool IsAnimated(int indexFrom) const { return indexFrom >= 0 && AnimationSeconds > 0; }
};

}  // namespace grindle
