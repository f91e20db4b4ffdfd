#pragma once

#include "engine/ui/events/pointer_event.h"
#include "engine/ui/graphics/label.h"
#include "gameui/boxes/gacha_box_model.h"
#include "gameui/dialogs/base_dialog.h"
#include "uikit/light_rooms/camera_view_image.h"
#include "uikit/sequencer/ui_anim_sequencer.h"

namespace grindle {

class GameSounds;
class Prototypes;
class RewardingGroup;
struct GachaBoxTemplate;

// Opens a box whose contents are the player's already. It falls in and wants to be tapped; then its
// lid flies off, and what was in it comes out of the light. Or the contents come at once, if the
// game is set to that.
class GachaBoxOpenDialog : public BaseDialog, public PressHandler {
  public:
    UIAnimSequencer* intoAni = nullptr;  // all of it may be missing
    UIAnimSequencer* tapAni = nullptr;
    // Opens the box. One of its steps says "GachaBox_ShowRewards" when the light is brightest.
    UIAnimSequencer* openAni = nullptr;
    UIAnimSequencer* outroAni = nullptr;
    int minTapCount = 1;
    int maxTapCount = 3;
    CameraViewImage* introRendering = nullptr;  // shows the box
    RenderingLightRoom* roomPrototype = nullptr;
    float silenceSecs = 0;  // silence before the box opens
    std::vector<std::string> tapSounds;
    std::string openSound;
    Label* nameTxt = nullptr;
    SceneObject* hint = nullptr;  // for who does not think of tapping
    std::vector<SceneObject*> disableForNoFlyIn;
    SceneObject* rewardSeqHolder = nullptr;

    Signal<> SequenceComplete;  // all has been shown, and the dialog goes

    void StartSequence(const GachaBoxTemplate& box, std::shared_ptr<RewardingGroup> rewardsGroup);
    // Shows what was in the box. Once: later calls do nothing.
    void StartActualSequence();

    bool PlaysByItself() const override { return true; }
    void OnPress(const PointerEvent&) override { ++presses_; }
    void OnRelease(const PointerEvent&) override {}
    void OnStruck(Key key) override;
    void OnCreate() override;
    void Inject(Container& scope) override;
    void OnDestroy() override;

    static constexpr auto Fields() {
        using G = GachaBoxOpenDialog;
        return FieldsOf<&G::intoAni, &G::tapAni, &G::openAni, &G::outroAni, &G::minTapCount,
                        &G::maxTapCount, &G::introRendering, &G::roomPrototype, &G::silenceSecs,
                        &G::tapSounds, &G::openSound, &G::nameTxt, &G::hint, &G::disableForNoFlyIn,
                        &G::rewardSeqHolder>(BaseDialog::Fields());
    }

  private:
    void PlaceBox(const GachaBoxTemplate& box);
    Routine FlyIn();
    Routine TakeTaps();
    void ShowDirectly();
    Routine ShowRewards();
    void OnRewardsEvent(const UIAnimSequencer::EventData& event);

    // The music gives way to the box, however its show ends.
    void TakeMusic();
    void GiveMusicBack();

    Prototypes* prototypes_ = nullptr;
    GameSounds* sounds_ = nullptr;
    std::shared_ptr<RewardingGroup> rewardsGroup_;
    Weak<RenderingLightRoom> room_;  // beside the canvas, whose scale particles would not follow
    Weak<GachaBoxModel> box_;
    Connection rewardsEvent_;
    int presses_ = 0;
    bool startedActualSeq_ = false;
    bool tookMusic_ = false;
};

// How the light of a box looks: that of its rarest card, and one ray for each rank.
struct BoxLight {
    Colour colour;
    int rays = 0;
};
BoxLight GetBoxLight(RewardingGroup& contents);

}  // namespace grindle
