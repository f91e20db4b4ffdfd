#pragma once

#include "engine/ui/events/pointer_event.h"
#include "engine/ui/graphics/ui_image.h"
#include "gameui/dialogs/base_dialog.h"
#include "uikit/sequencer/ui_anim_sequencer.h"

namespace grindle {

class RewardingGroup;
struct GachaBoxTemplate;

// Opens a box whose contents are the player's already: it falls in, wants to be tapped, bursts, and
// shows what was in it.
class GachaBoxOpenDialog : public BaseDialog, public ClickHandler {
  public:
    UiImage* box = nullptr;
    Label* nameTxt = nullptr;
    Label* hintTxt = nullptr;
    UIAnimSequence* introAni = nullptr;
    UIAnimSequence* tapAni = nullptr;
    UIAnimSequence* openAni = nullptr;
    SceneObject* rewardSeqHolder = nullptr;
    int minTapCount = 1;
    int maxTapCount = 3;

    Signal<> SequenceComplete;

    void StartSequence(const GachaBoxTemplate& boxTemplate, std::shared_ptr<RewardingGroup> contents);

    void OnWake() override;
    void OnClick(const PointerEvent& event) override;
    void CloseFromBackground() override {}  // it ends by itself

    static constexpr auto Fields() {
        using G = GachaBoxOpenDialog;
        return FieldsOf<&G::box, &G::nameTxt, &G::hintTxt, &G::introAni, &G::tapAni, &G::openAni,
                        &G::rewardSeqHolder, &G::minTapCount, &G::maxTapCount>(BaseDialog::Fields());
    }

  private:
    Routine Play(std::shared_ptr<RewardingGroup> contents);
    Routine Play(UIAnimSequence* sequence) const;

    int taps_ = 0;
    bool isPlaying_ = false;  // what is tapped meanwhile does not count
};

}  // namespace grindle
