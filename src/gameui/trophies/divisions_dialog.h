#pragma once

#include "engine/ui/controls/scroll_view.h"
#include "gameui/dialogs/base_dialog.h"
#include "gameui/trophies/division_segments_bar.h"
#include "gameui/trophies/next_win_ui.h"
#include "uikit/sequencer/ui_anim_sequencer.h"

namespace grindle {

// The trophy road: all tiers side by side, with the heroes that they bring and a mark where the
// player is. He may look around, and drag up or down to zoom; or he is shown how a match has moved
// him. Either must be said right after the dialog was made.
class DivisionsDialog : public BaseDialog {
  public:
    DivisionSegmentsBar* divisionSegmentsPrototype = nullptr;
    ScrollView* scrollView = nullptr;
    UiRect* container = nullptr;    // holds the sections
    UiRect* barTracking = nullptr;  // marks the player
    Label* currentTrophiesTxt = nullptr;
    NextWinUi* nextWin = nullptr;
    float maxSectionWidth = 600;
    float minSectionWidth = 0;       // so that its texts fit, also where not all are in sight
    float sectionHeightVariant = 0;  // how far the last section is lifted where all are seen
    float SectionPadding = 0;
    float screenPadding = 0;
    float pinchZoomSpeed = 0;  // by which a section grows for each inch; 0: nobody zooms
    std::string soundBarFilling;
    std::string soundBarDecreasing;
    // The animation of the road. Its steps say by events of these names when it zooms and fills:
    // UiAnim_ZoomInToMaxWidth, UiAnim_FillBarToTarget, UiAnim_ZoomOutToMinWidth.
    UIAnimSequencer* barFillingAni = nullptr;
    EaseSettings zoomEasing;
    EaseSettings fillBarEasing;

    void PopulateStatic(int trophies);
    // Ends with the animation of the road. The dialog stays until the caller closes it.
    TaskletPtr PopulateAnimated(int trophiesFrom, int trophiesTo);
    bool AnimationCompleted() const { return !barFillingAni || !barFillingAni->IsPlaying(); }

    bool PlaysByItself() const override { return !canClose_; }
    void OnCreate() override;
    void Inject(Container& scope) override;
    void OnWake() override;
    void OnStart() override;
    void OnLateUpdate() override;

    static constexpr auto Fields() {
        using D = DivisionsDialog;
        return FieldsOf<&D::divisionSegmentsPrototype, &D::scrollView, &D::container,
                        &D::barTracking, &D::currentTrophiesTxt, &D::nextWin, &D::maxSectionWidth,
                        &D::minSectionWidth, &D::sectionHeightVariant, &D::SectionPadding,
                        &D::screenPadding, &D::pinchZoomSpeed, &D::soundBarFilling,
                        &D::soundBarDecreasing, &D::barFillingAni, &D::zoomEasing,
                        &D::fillBarEasing>(BaseDialog::Fields());
    }

  private:
    using EventData = UIAnimSequencer::EventData;

    void CheckNotStarted() const;
    void BuildContent();
    void FitIntoView();
    float ViewWidth() const;
    // A section's width when zoomed in: all of it is seen, also in a narrow window. Few tiers fill
    // the view with a greater one.
    float LargestWidth() const {
        return std::max(std::min(maxSectionWidth, ViewWidth() - 2 * screenPadding), smallestWidth_);
    }

    void ZoomByPointer();
    void LayOut();
    void DrawTrophies();

    float ScrollFor(float trophies) const;
    float ScrollPosition() const;
    void SetScrollPosition(float position);
    void SetCanScroll(bool canScroll);

    float SectionWidth() const { return road_.width; }
    void SetSectionWidth(float width) { road_.width = width; }
    int DisplayingTrophies() const { return displayingTrophies_; }
    void SetDisplayingTrophies(int trophies) { displayingTrophies_ = trophies; }

    void UiAnim_ZoomInToMaxWidth(const EventData& event);
    void UiAnim_FillBarToTarget(const EventData& event);
    void UiAnim_ZoomOutToMinWidth(const EventData& event);
    void ZoomTo(float width, float seconds);
    Routine WaitForAnimation();

    UserProfile* user_ = nullptr;  // none where nobody is signed in
    TrophyRoad road_;
    std::vector<DivisionSegmentsBar*> drawnSections_;  // in the order of the tiers
    int displayingTrophies_ = 0;
    int trophiesTo_ = 0;
    float smallestWidth_ = 0;
    float drawnWidth_ = -1;
    bool started_ = false;
    bool canClose_ = true;
    bool canScroll_ = false;
    std::optional<float> pointerHeight_;  // while it is held
    std::array<Connection, 3> animationEvents_;
};

}  // namespace grindle
