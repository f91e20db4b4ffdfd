/*
 * Fills the dialogs that celebrate levelled gear, won gear and a newly opened arena. The gear
 * level dialog is filled at once from the configuration of the level reached, and hides the parts
 * that level has nothing for. The other two run as routines: each plays its content and then
 * closes its own dialog.
 */
#include "gameui/celebrations/unlock_dialogs.h"

#include "app/assets/game_asset_loader.h"
#include "app/config/game_config_handle.h"
#include "config/gameplay/gear.h"
#include "config/meta/gear_levels.h"
#include "config/rules/levels.h"
#include "config/rules/money.h"
#include "config/rules/ui_measures.h"
#include "config/ui/menu.h"
#include "engine/frame/engine.h"
#include "foundation/text/number_text.h"
#include "foundation/text/qz_lang.h"
#include "scenekit/objects/sceno_object_utils.h"

namespace grindle {

// Compares the slots of the level reached with those of the level before. Going from 1 slot to 2
// gives index 1, the second socket in the list. A level that adds two at once yields the last of
// them alone, and a missing level or a list that is too short yields null.
const GemSocketTemplate* FindUnlockedSocket(const GearTemplate& gear, int levelReached) {
    const GearLevelsTemplate* levels = gear.leveling();
    const GearLevelTemplate* reached = GetGearLevel(levels, levelReached);
    const GearLevelTemplate* before = GetGearLevel(levels, levelReached - 1);
    if (!reached || !before || reached->gemSlots <= before->gemSlots) return nullptr;
    const auto& sockets = levels->gemSockets();
    const auto index = static_cast<size_t>(reached->gemSlots - 1);
    return index < sockets.size() ? sockets[index] : nullptr;
}

void GearLeveledUpDialog::Populate(const GearTemplate& gear, int levelReached,
                                   float secondsToShow) {
    GetEngine().audio.Post("levelUp_gear");
    if (gearNameTxt) gearNameTxt->SetText(gear.name);
    if (lvlTxt) {
        lvlTxt->SetText(QZLang::Tran("level-number", {{"level", AddCommasToInt(levelReached)}},
                                     "Level [level]"));
    }
    ShowSocket(FindUnlockedSocket(gear, levelReached));

    const GearLevelTemplate* reached = GetGearLevel(gear.leveling(), levelReached);
    const RewardTemplate* rewards = reached ? reached->rewards.Get() : nullptr;
    const GachaBoxTemplate* box =
        rewards && !rewards->gachaBoxes().empty() ? rewards->gachaBoxes().front() : nullptr;
    SetActiveIfExists(gachaBoxUi, box != nullptr);
    if (box && gachaBoxUi) gachaBoxUi->Populate(*box);
    // Asks for a first entry before front() is taken below; just that first money is shown.
    const bool pays = rewards && Exists(rewards->monies, 0);
    SetActiveIfExists(moneySymb, pays);
    if (pays && moneySymb) moneySymb->Set(*rewards->monies.front());
    // With 0 or less, the dialog stays until something else closes it.
    if (secondsToShow > 0) Object().DestroyAfter(secondsToShow);
}

void GearLeveledUpDialog::ShowSocket(const GemSocketTemplate* socket) {
    SetActiveIfExists(socketUnlockHolder, socket != nullptr);
    SetActiveIfExists(gemUi, socket != nullptr);
    if (!socket) return;
    if (gemUi) gemUi->SetSprite(assets_->Load<Sprite>(socket->icon()));
    if (socketUnlockedTxt) {
        socketUnlockedTxt->SetText(
            QZLang::Tran("socket-unlocked", {{"socket", socket->name}}, "[socket] unlocked!"));
    }
    GetEngine().audio.Post("levelUp_gemUnlocked");
}

TaskletPtr GearRewardDialog::PopulateAnimated(std::shared_ptr<const RewardingStep> rewardStep) {
    return StartRoutine(Animate(std::move(rewardStep)));
}

Routine GearRewardDialog::Animate(std::shared_ptr<const RewardingStep> rewardStep) {
    // Without a card there is nothing to wait for, and the dialog closes at once.
    if (card) co_await card->StartSequence(std::move(rewardStep));
    Close();
}

TaskletPtr ModeUnlockedDialog::PopulateAnimate(const ArenaTemplate& mode) {
    if (portrait) portrait->Populate(mode);
    return StartRoutine(Common());
}

Routine ModeUnlockedDialog::Common() {
    co_await PlayIntro();
    // The delay counts from the end of the intro, so a longer intro does not shorten it.
    co_await Seconds{MenuDialogsOf(gameConfig_->Data()).modeUnlockedDelaySecs};
    Close();
}

}  // namespace grindle
