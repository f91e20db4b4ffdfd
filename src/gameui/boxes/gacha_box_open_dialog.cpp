#include "gameui/boxes/gacha_box_open_dialog.h"

#include "app/assets/game_asset_loader.h"
#include "app/config/game_config_handle.h"
#include "config/meta/gacha.h"
#include "config/rules/ui_measures.h"
#include "config/ui/menu.h"
#include "engine/frame/engine.h"
#include "foundation/text/qz_lang.h"
#include "gameui/rewards/screens/rewards_screen_sequence.h"
#include "scenekit/objects/sceno_object_utils.h"

namespace grindle {

void GachaBoxOpenDialog::OnWake() {
    BaseDialog::OnWake();
    for (UIAnimSequence* each : {introAni, tapAni, openAni}) {
        if (each) each->ActivationStyle = ActivationStyles::None;
    }
}

void GachaBoxOpenDialog::StartSequence(const GachaBoxTemplate& boxTemplate,
                                       std::shared_ptr<RewardingGroup> contents) {
    if (nameTxt) nameTxt->SetText(boxTemplate.name);
    if (box && boxTemplate.icon()) box->SetSprite(assets_->Load<Sprite>(boxTemplate.icon()));
    StartRoutine(Play(std::move(contents)));
}

void GachaBoxOpenDialog::OnClick(const PointerEvent&) {
    if (!isPlaying_) ++taps_;
}

Routine GachaBoxOpenDialog::Play(UIAnimSequence* sequence) const {
    if (!sequence) co_return;
    sequence->OnTriggerSequence();
    while (sequence->IsPlaying()) co_await NextFrame{};
}

Routine GachaBoxOpenDialog::Play(std::shared_ptr<RewardingGroup> contents) {
    isPlaying_ = true;
    GetEngine().audio.Post("box-lands");
    co_await Play(introAni);
    const int wanted = std::max(1, GetEngine().chance.Range(minTapCount, maxTapCount + 1));
    for (int tap = 0; tap < wanted; ++tap) {
        isPlaying_ = false;
        taps_ = 0;
        while (taps_ == 0) co_await NextFrame{};
        isPlaying_ = true;
        GetEngine().audio.Post("box-tap");
        co_await Play(tapAni);
    }
    SetActiveIfExists(hintTxt, false);
    GetEngine().audio.Post("box-opens");
    co_await Play(openAni);
    SetActiveIfExists(box, false);
    const auto& rewarding = OrDefault(OrDefault(gameConfig_->Data().uiFrontEnd).rewarding);
    auto* screens = assets_->LoadAndInstantiate<RewardsScreenSequence>(
        rewarding.rewardsScreenSequence(), rewardSeqHolder ? rewardSeqHolder : &Object());
    if (screens) co_await screens->StartSequence(std::move(contents));
    SequenceComplete.Dispatch();
    CloseImmediate();
}

}  // namespace grindle
