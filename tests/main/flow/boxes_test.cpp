// What players are told about a box before it is theirs.
#include <gtest/gtest.h>

#include "config/meta/gacha.h"
#include "gameui/boxes/gacha_box_dialog.h"
#include "gameui/boxes/gacha_box_open_dialog.h"
#include "gameui/guidance/lightbox_tutorial.h"
#include "main/support/home.h"
#include "menus/arenas/main_arena_select_button.h"
#include "menus/shop/shop_item_gacha_box.h"
#include "meta/arenas/player_arenas.h"
#include "support/captured_log.h"
#include "uikit/symbols/texts_symbol.h"

namespace grindle {
namespace {

TEST(Boxes, TheirDialogSaysWhatIsInThemAndWhatToDo) {
    const CapturedLog log;
    Home player;
    player.Wait<MainMenu>();
    const auto* arena = player.Find<MainArenaSelectButton>();
    const auto open = [&](const ButtonSymbol& button) {
        player.Press(button);
        return player.Wait<GachaBoxDialog>(3);
    };

    GachaBoxDialog* dialog = open(*arena->InfoChestButon);
    ASSERT_TRUE(dialog);
    EXPECT_EQ(dialog->messageTxt->Text(), "Fill up the bar to start unlocking");
    const auto& money = *dialog->boxUi->currencyRewards[0];
    EXPECT_TRUE(money.Object().Active());
    EXPECT_GT(money.Amount(), 0);
    EXPECT_FALSE(dialog->buyBtn->Object().Active());
    dialog->Close();
    player.Run(1);

    player.Profile().Arenas.DebugSetAllChest();
    player.Run(0.1);
    dialog = open(*arena->InfoChestButon);
    ASSERT_TRUE(dialog);
    EXPECT_FALSE(dialog->messageTxt->Object().Active()) << "it is full";
    dialog->Close();
    player.Run(1);

    dialog = open(*arena->SkipChestButon);
    ASSERT_TRUE(dialog);
    EXPECT_EQ(dialog->buyBtn->GetTexts()->GetText(), "Skip");
}

TEST(Boxes, OpenAndShowTheirContentsByEnterAlone) {
    const CapturedLog log;
    Home player;
    player.Wait<MainMenu>();
    player.Profile().Arenas.DebugSetAllChest();
    player.Profile().Arenas.DebugSkipAllChestTimes(0);
    player.Run(1);
    player.Press(*player.Find<MainArenaSelectButton>()->OpenChestButon);
    ASSERT_TRUE(player.Wait<GachaBoxOpenDialog>(3));
    for (int i = 0; i < 40 && player.Find<GachaBoxOpenDialog>(); ++i) {
        player.Hold(Key::Enter, true);
        player.Run(0.1);
        player.Hold(Key::Enter, false);
        player.Run(0.9);
    }
    EXPECT_FALSE(player.Find<GachaBoxOpenDialog>());
    EXPECT_TRUE(player.Find<MainMenu>()) << "and no match has begun";
}

TEST(Boxes, TheTutorialCanPointOutThoseOfTheShop) {
    const CapturedLog log;
    Home player;
    player.Wait<MainMenu>()->Goto(MenuPlace::Shop,
                                  player.config.Game.Cache().GetCurrency("premium"));
    const auto* offer = player.Wait<ShopItemGachaBox>(3);
    ASSERT_TRUE(offer);
    EXPECT_EQ(offer->boxUi->OpenButton->Object().Get<LightboxTutorial>()->stepElement,
              "shop-" + offer->boxUi->BoxTemplate->id);
}

}  // namespace
}  // namespace grindle
