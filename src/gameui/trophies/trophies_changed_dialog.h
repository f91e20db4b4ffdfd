#pragma once

#include <span>

#include "engine/ui/graphics/label.h"
#include "engine/ui/ui_rect.h"
#include "gameui/dialogs/base_dialog.h"
#include "gameui/trophies/trophies_changed_section_ui.h"

namespace grindle {

// How the player's trophies have changed: a strip of all divisions that runs from the old number to
// the new one. What is to be shown must be said right after the dialog was made.
class TrophiesChangedDialog : public BaseDialog {
  public:
    TrophiesChangedSectionUi* divisionSectionPrototype = nullptr;  // for the first of a tier
    TrophiesChangedSectionUi* subDivisionSectionPrototype = nullptr;
    std::vector<SceneObject*> negativeGOs;
    std::vector<SceneObject*> positiveGOs;
    Label* currentTrophiesTxt = nullptr;
    int sectionWidth = 200;
    float animationStartDelay = 0;
    float animationDuration = 1;
    float animationEndDelay = 0;
    std::string soundBarFilling;
    std::string soundBarDecreasing;
    UiRect* container = nullptr;  // holds the sections; by default the dialog itself
    bool ShowCloseButton = false;

    // Plays the change, and closes the dialog when all has been seen.
    TaskletPtr StartSequence(int from, int to);
    // Shows the change at once, and stays until it is closed.
    void StartShowStatic(int from, int to);

    bool PlaysByItself() const override { return playsByItself_; }
    void OnCreate() override;
    void OnStart() override;
    void OnLateUpdate() override;

    static constexpr auto Fields() {
        using T = TrophiesChangedDialog;
        return FieldsOf<&T::divisionSectionPrototype, &T::subDivisionSectionPrototype,
                        &T::negativeGOs, &T::positiveGOs, &T::currentTrophiesTxt, &T::sectionWidth,
                        &T::animationStartDelay, &T::animationDuration, &T::animationEndDelay,
                        &T::soundBarFilling, &T::soundBarDecreasing, &T::container,
                        &T::ShowCloseButton>(BaseDialog::Fields());
    }

  private:
    Routine CloseAfterAnimation();
    void AddSections();
    void Animate();
    void Draw();
    int DisplayingTrophies() const { return displayingTrophies_; }
    void SetDisplayingTrophies(int trophies) { displayingTrophies_ = trophies; }

    int trophiesFrom_ = 0;
    int trophiesTo_ = 0;
    int displayingTrophies_ = 0;
    bool playsByItself_ = false;
    std::vector<int> minTrophies_;                          // of all divisions
    std::vector<TrophiesChangedSectionUi*> drawnSections_;  // of all divisions
};

// How many of the divisions are reached, and where on the strip the trophies lie: between the
// middles of two sections.
struct PlaceOnStrip {
    size_t reached = 0;
    float offset = 0;
};
PlaceOnStrip GetPlaceOnStrip(std::span<const int> minTrophies, int sectionWidth, int trophies);

}  // namespace grindle
