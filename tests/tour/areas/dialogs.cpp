/*
 * Opens dialogs directly, without the play that would lead to them. The functions go through the
 * root UI, MetaUi or a prototype, and TourData decides how much there is to show: little or
 * nothing, something ordinary, or long texts and large numbers. Rows that need a player sign in
 * first and take the services of the session after that. The dialogs stay open when the functions
 * return, so what they need must live on.
 */
#include "config/ui/common.h"
#include "config/ui/menu.h"
#include "engine/services/device.h"
#include "gameui/dialogs/basic_dialog.h"
#include "gameui/dialogs/error_dialog.h"
#include "gameui/trophies/divisions_dialog.h"
#include "gameui/trophies/trophies_changed_dialog.h"
#include "meta/ads/video_ads_helper.h"
#include "meta/economy/player_monies.h"
#include "meta/economy/rewards_system.h"
#include "meta/meta_ui.h"
#include "tour/tour.h"

namespace grindle {
namespace {

void OpenMessage(TourStage& stage, TourData data) {
    const RootUI& ui = stage.Ui();
    if (data == TourData::None) {
        ui.ShowDialog("", "", "");
    } else if (data == TourData::Ordinary) {
        ui.ShowDialog("Leave the match?", "A bot goes on for you.", "Stay")
            ->AddButton(
                "Leave", [] {}, BasicDialog::ButtonRole::Leaving);
    } else {
        // Nine sentences of 46 characters are the first to pass 400, so the text has 414.
        std::string text;
        while (text.size() < 400) text += "The connection was lost and nobody knows why. ";
        ui.ShowDialog("The match cannot be joined any more", text, "Try it again", [] {
          })->AddButton("Leave the match");
    }
}

void OpenError(TourStage& stage, TourData data) {
    // Static, because the dialog is still open when this function has returned.
    static RecordedDevice device;
    std::string text;
    while (text.size() < 600) text += "The connection was lost and nobody knows why. ";
    // All three are built on each call, and the number of the TourData value picks one. Their
    // order must follow the enum.
    const ErrorDialog::Message kMessages[] = {
        {.text = "The game could not be loaded.\n#14"},
        {.text = "Oops"},
        {.text = text, .btnText = "Read what can be done", .actionUrl = "https://example.org"},
    };
    ErrorDialog::Show(stage.engine, stage.program.prototypes, device,
                      kMessages[static_cast<size_t>(data)], nullptr);
}

// The result of the lookup is dereferenced at once, so the id must be one that the config has.
const CurrencyTemplate& Currency(TourStage& stage, uint32_t id) {
    return *stage.program.config.Game.Data().GetCurrencyById(id);
}

void OpenNotEnough(TourStage& stage, TourData data) {
    stage.SignIn(data);
    // Videos are on offer, or there is no service with any.
    stage.Session().Get<VideoAdsHelper>().DebugReady = data != TourData::None;
    // DebugReady has been set by now, to true or to false, so the dialog is opened with the state
    // that this row wants.
    stage.Session().Get<MetaUi>().ShowShortage({&Currency(stage, 2), 30}, [](bool) {});
}

void OpenConvert(TourStage& stage, TourData data) {
    stage.SignIn(data);
    const int missing = data == TourData::Most ? 1234567 : 40;
    // The third value is a tenth in whole numbers: 4 for 40, and 123456 for 1234567.
    stage.Session().Get<MetaUi>().ShowShortage({&Currency(stage, 1), missing, missing / 10},
                                               [](bool) {});
}

void OpenMoneyWon(TourStage& stage, TourData data) {
    const auto rewards = std::make_shared<RewardingGroup>(stage.SignIn(data));
    Money money;
    money.SetCurrency(&Currency(stage, 1));
    money.amount = data == TourData::Most ? 1234567 : 40;
    // With None the group stays empty, and the dialog is opened without any reward in it.
    if (data != TourData::None) RewardsSystem::RewardMoney(money, nullptr, *rewards);
    stage.Session().Get<MetaUi>().ShowReward(rewards);
}

void OpenRoad(TourStage& stage, TourData data) {
    const PlayerProfile& profile = stage.SignIn(data);
    const auto& dialogs = *profile.Config().uiFrontEnd->dialogs;
    stage.Ui()
        .AddDialogPrototypeFromAsset<DivisionsDialog>(dialogs.divisionsDialog())
        ->PopulateStatic(profile.Monies.Trophies());
}

void OpenRoadAfterMatch(TourStage& stage, TourData data) {
    stage.SignIn(data);
    // A gain of 64, a loss of all 30 and a gain of 60, picked by the number of the TourData value.
    const std::pair<int, int> kChanges[] = {{660, 724}, {30, 0}, {3180, 3240}};
    const auto [from, to] = kChanges[static_cast<size_t>(data)];
    stage.Session().Get<MetaUi>().ShowTrophies(from, to);
}

void OpenStrip(TourStage& stage, TourData data) {
    stage.SignIn(data);
    SceneObject* dialog = stage.Ui().Dialogs().AddDialogPrototype(
        stage.program.prototypes.Find("ui/trophies_changed"), &stage.Session());
    // Here the second pair does not change at all, and the third leaps to 99999, so the strip has
    // to cope with no way and with a very long one.
    const std::pair<int, int> kChanges[] = {{660, 724}, {0, 0}, {3180, 99999}};
    const auto [from, to] = kChanges[static_cast<size_t>(data)];
    dialog->Get<TrophiesChangedDialog>()->StartShowStatic(from, to);
}

const TourArea kArea("dialogs", {{"message", OpenMessage, 1, 0.5},
                                 {"error", OpenError},
                                 {"not_enough", OpenNotEnough},
                                 {"convert", OpenConvert},
                                 {"money_won", OpenMoneyWon, 1, 1.25},
                                 {"road", OpenRoad},
                                 {"road_after_match", OpenRoadAfterMatch, 1.4, 4.75},
                                 {"trophies_changed", OpenStrip, 2, 2}});

}  // namespace
}  // namespace grindle
