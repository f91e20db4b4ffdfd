/*
 * Puts the dialogs around gacha boxes on the stage: for sale, filling, opening and won. Each scene
 * signs in first, because the box and the configuration come out of the profile that this returns,
 * and Box then picks a template by the amount of data. Open gathers the contents before it hands
 * them to OpenBox; OpenAndTap goes on from there and adds a component that taps by itself.
 */
#include "config/meta/gacha.h"
#include "config/root/game_config.h"
#include "config/ui/common.h"
#include "config/ui/match.h"
#include "config/ui/menu.h"
#include "foundation/text/qz_lang.h"
#include "gameui/boxes/gacha_box_dialog.h"
#include "gameui/boxes/gacha_box_reward_dialog.h"
#include "gameui/boxes/open_box.h"
#include "meta/economy/gacha_boxes_system.h"
#include "meta/economy/player_inventory.h"
#include "tour/tour.h"

namespace grindle {
namespace {

// Taps the middle of the screen again and again, as somebody does who wants to see what is inside.
class Taps : public Component {
  public:
    // The next tap counts from the frame that sent the last one, so a slow frame delays taps and
    // never bunches them. Down and up go out together, which makes a whole tap within one update.
    void OnUpdate() override {
        constexpr double kBetween = 1.1;
        Engine& engine = GetEngine();
        if (engine.time.real < next_) return;
        next_ = engine.time.real + kBetween;
        const glm::vec2 middle = engine.stage.screen.size / 2;
        for (const auto kind : {WindowEvent::Kind::PointerDown, WindowEvent::Kind::PointerUp}) {
            engine.input.incoming.push_back({.kind = kind, .position = middle});
        }
    }

    // With next_ left at 0, the first update would tap at once.
    void OnStart() override { next_ = GetEngine().time.real + 1.5; }

  private:
    double next_ = 0;
};

// The data is the index, so kIds needs an entry for each of its values, and the configuration has
// to know each id.
const GachaBoxTemplate& Box(const PlayerProfile& profile, TourData data) {
    const char* const kIds[] = {"steel-box", "tin-box", "first-win"};
    return *profile.Config().GetGachaBoxeById(kIds[static_cast<size_t>(data)]);
}

// With no data nothing is claimed, and the box opens on an empty group.
void Open(TourStage& stage, TourData data) {
    PlayerProfile& profile = stage.SignIn(data);
    const auto contents = std::make_shared<RewardingGroup>(profile);
    const GachaBoxTemplate& box = Box(profile, data);
    if (data != TourData::None) GachaBoxesSystem::ClaimGachBox(box, nullptr, *contents);
    GameConfigHandle& config = stage.Session().Get<GameConfigHandle>();
    OpenBox(stage.Ui(), config, box, contents);
}

// Counts on OpenBox having made its dialog the current one by the time it returns.
void OpenAndTap(TourStage& stage, TourData data) {
    Open(stage, data);
    stage.Ui().Dialogs().CurrentDialog()->Object().Add<Taps>();
}

void OpenWon(TourStage& stage, TourData data) {
    const PlayerProfile& profile = stage.SignIn(data);
    const auto& config = *profile.Config().uiInGame->ending;
    stage.Ui()
        .AddDialogPrototypeFromAsset<GachaBoxRewardDialog>(config.gachaBoxRewardDialog())
        ->Populate(Box(profile, data));
}

// A box for sale, while it fills, and while it opens.
void OpenDetails(TourStage& stage, TourData data) {
    PlayerProfile& profile = stage.SignIn(data);
    const GachaBoxTemplate& box = Box(profile, data);
    auto* dialog = stage.Ui().AddDialogPrototypeFromAsset<GachaBoxDialog>(
        profile.Config().uiFrontEnd->dialogs->gachaBoxDialog());
    // Captures only the profile, which is no local of this function, so the dialog may call it
    // later. It buys the steel box, whichever box is shown.
    const auto offer = [&] {
        return profile.Inventory.Buy(*profile.Config().GetGachaBoxeById("steel-box"), 0);
    };
    if (data == TourData::Ordinary) return dialog->ShowBuyable(box, offer, {});
    if (data == TourData::None) return dialog->Show(box, QZLang::Tran("arena-fill-chest"));
    // Ends 7 hours and 39 minutes from now by the profile's clock.
    const auto end = UnixMsToDateTime(profile.NowMs()) + std::chrono::minutes(459);
    dialog->ShowSkippable(box, end, offer, {});
}

const TourArea kArea("boxes", {{"details", OpenDetails},
                               {"waits", Open, 1.5},
                               {"opens", OpenAndTap, 3, 9},
                               {"won", OpenWon}});

}  // namespace
}  // namespace grindle
