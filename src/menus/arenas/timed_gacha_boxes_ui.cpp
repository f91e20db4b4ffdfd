#include "menus/arenas/timed_gacha_boxes_ui.h"

#include "app/assets/game_asset_loader.h"
#include "app/config/game_config_handle.h"
#include "config/meta/gacha.h"
#include "config/root/settings.h"
#include "config/rules/ui_measures.h"
#include "config/transfer/profile_inventory.h"
#include "config/ui/menu.h"
#include "foundation/text/time_text.h"
#include "gameui/boxes/gacha_box_dialog.h"
#include "gameui/boxes/open_box.h"
#include "gameui/root/root_ui.h"
#include "meta/economy/player_timed_gacha_boxes.h"
#include "meta/economy/rewarding_group.h"
#include "meta/profile/user_profile.h"
#include "scenekit/objects/sceno_object_utils.h"

namespace grindle {

void TimedGachaBoxUi::Inject(Container& scope) {
    scope.Get(user_, ui_, gameConfig_);
}

void TimedGachaBoxUi::OnStart() {
    auto* button = Object().Get<ButtonSymbol>();
    if (button) button->Clicked.Add(Bind<&TimedGachaBoxUi::OnClicked>(this));
}

void TimedGachaBoxUi::OnUpdate() {
    const PlayerTimedGachaBoxes& boxes = user_->Profile.TimedGachas;
    const PlayerTimedGachaBoxTO* box = boxes.GetBoxAtIndex(boxIndex_);
    const GachaBoxTemplate* kind = box ? box->gachaBox() : nullptr;
    const auto left = kind ? boxes.GetTimeToOpen(*box) : std::nullopt;
    if (kind && boxUi && boxUi->BoxTemplate != kind) boxUi->Populate(*kind);
    SetAllActive(!kind, emptyHolder);
    SetAllActive(kind, notEmptyHolder);
    SetAllActive(kind && !left, notOpeningHolder);
    SetAllActive(left && left->count() > 0, openingHolder);
    SetAllActive(left && left->count() <= 0, readyToOpenHolder);
    const auto show = [](Label* label, std::chrono::milliseconds time) {
        if (label) label->SetText(WriteLoc(CharArray::CleanShared(), time, "").View());
    };
    if (left) {
        show(openingTimeLeftTxt, *left);
    } else if (kind) {
        show(openTimeTxt, kind->openDuration());
    }
}

// A box opens at a time, so a tap on another one is about that.
void TimedGachaBoxUi::Interact(int index) {
    const auto result = user_->Profile.TimedGachas.InteractWithIndex(index);
    user_->Save();  // before anything of it is seen
    if (result.OpenedBox) OpenBox(*ui_, *gameConfig_, *result.OpenedBox, result.OpenedRewards);
    if (result.OpenBoxFirstIndex) return Interact(*result.OpenBoxFirstIndex);
    if (result.PayToSkipBoxIndex) OfferSkip(*result.PayToSkipBoxIndex);
}

void TimedGachaBoxUi::OfferSkip(int index) const {
    const PlayerTimedGachaBoxes& boxes = user_->Profile.TimedGachas;
    const PlayerTimedGachaBoxTO* box = boxes.GetBoxAtIndex(index);
    const auto left = boxes.GetTimeToOpen(*box);
    const auto& dialogs = MenuDialogsOf(gameConfig_->Data());
    auto* dialog = ui_->AddDialogPrototypeFromAsset<GachaBoxDialog>(dialogs.gachaBoxDialog());
    if (!dialog || !left) return;
    const GachaBoxTemplate& kind = *box->gachaBox();
    dialog->ShowSkippable(
        kind, UnixMsToDateTime(user_->Profile.NowMs()) + *left,
        [user = user_, index] { return user->Profile.TimedGachas.PayToSkip(index); },
        [ui = ui_, config = gameConfig_, &kind](std::shared_ptr<RewardingGroup> rewards) {
            OpenBox(*ui, *config, kind, std::move(rewards));
        });
}

void TimedGachaBoxesUi::OnCreate() {
    HideIfParented(boxPrototype, &Object());
}

void TimedGachaBoxesUi::Inject(Container& scope) {
    scope.Get(assets_, gameConfig_);
}

void TimedGachaBoxesUi::OnStart() {
    if (!boxPrototype || !container) return;
    const int count = OrDefault(gameConfig_->Data().metaConfig).numTimedChests;
    for (int index = 0; index < count; ++index) {
        auto* box = assets_->InstantiateInjected(boxPrototype, container);
        box->Object().SetActive(true);
        box->PopulateBoxIndex(index);
    }
}

}  // namespace grindle
