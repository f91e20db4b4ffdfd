/*
 * Runs the show of opening a box as routines that hand over to one another. StartSequence keeps
 * the rewards and takes the music, then either goes straight to the rewards or places a model and
 * starts FlyIn, which waits for the landing, the taps and the opening. ShowRewards may begin
 * during the opening, on an event of openAni, or after it; a flag lets only the first call
 * through. It plays the outro, returns the music, reports the end and closes the dialog. Missing
 * animations, model or screens are skipped, so the show still reaches its end.
 */
#include "gameui/boxes/gacha_box_open_dialog.h"

#include <algorithm>

#include "app/assets/game_asset_loader.h"
#include "app/config/game_config_handle.h"
#include "app/sound/game_sounds.h"
#include "config/meta/cards.h"
#include "config/meta/gacha.h"
#include "config/root/settings.h"
#include "config/rules/ui_measures.h"
#include "config/ui/menu.h"
#include "engine/frame/engine.h"
#include "engine/prototypes/prototypes.h"
#include "engine/render/colour_text.h"
#include "engine/tweens/properties.h"
#include "engine/ui/canvas/canvas_group.h"
#include "gameui/rewards/screens/abstract_reward_screen.h"
#include "gameui/rewards/screens/rewards_screen_sequence.h"
#include "gameui/utils/reveal.h"
#include "meta/economy/rewarding_steps.h"
#include "meta/profile/player_profile.h"
#include "scenekit/objects/sceno_object_utils.h"

namespace grindle {

BoxLight GetBoxLight(RewardingGroup& contents) {
    BoxLight light{Colour::Hex(0xFFF3C4), 0};  // the light of money
    const auto& rarities = contents.Profile.ConfigCache().SortedRarityCardsDescending;
    for (const auto& step : contents.GetCollatedSteps()) {
        const auto* card = dynamic_cast<const RewardingCharacterCardGainedStep*>(step.get());
        const auto* levels = card && card->CardGained ? card->CardGained->leveling() : nullptr;
        const auto found = std::ranges::find(rarities, levels ? levels->rarity() : nullptr);
        // Rarities are sorted from the rarest down, so with four of them the first has rank 4 and
        // the last rank 1. A rarity that is not in the list gives end() and rank 0, which never
        // exceeds light.rays, so end() is not dereferenced.
        const int rank = static_cast<int>(rarities.end() - found);
        if (rank > light.rays) light = {GetColorFromHexString((*found)->color), rank};
    }
    return light;
}

void GachaBoxOpenDialog::OnCreate() {
    SetActiveIfExists(hint, false);
    // The routines below decide when each of these plays, so none may start by itself.
    for (UIAnimSequencer* each : {intoAni, tapAni, openAni, outroAni}) {
        DisableAutoActivation(each);
    }
}

void GachaBoxOpenDialog::Inject(Container& scope) {
    BaseDialog::Inject(scope);
    scope.Get(prototypes_, sounds_);
    rewardsEvent_ = UIAnimSequencer::Subscribe("GachaBox_ShowRewards",
                                               Bind<&GachaBoxOpenDialog::OnRewardsEvent>(this));
}

void GachaBoxOpenDialog::StartSequence(const GachaBoxTemplate& box,
                                       std::shared_ptr<RewardingGroup> rewardsGroup) {
    // Stored before PlaceBox, which reads the contents to pick the light.
    rewardsGroup_ = std::move(rewardsGroup);
    if (nameTxt) nameTxt->SetText(box.name);
    TakeMusic();
    if (!OrDefault(gameConfig_->Data().featuresConfig).gachaBoxFlyIn) return ShowDirectly();
    PlaceBox(box);
    StartRoutine(FlyIn());
}

// Boxes look as the prototype with their id says.
void GachaBoxOpenDialog::PlaceBox(const GachaBoxTemplate& box) {
    if (!roomPrototype || !introRendering) return;
    Engine& engine = GetEngine();
    room_ = engine.Instantiate(roomPrototype->Object()).Get<RenderingLightRoom>();
    introRendering->lightRoom = room_.Get();
    const SceneObject* own = prototypes_->Find("boxes/" + box.id);
    if (!own) own = prototypes_->Find("boxes/tin-box");
    // Without a model box_ stays empty, and FlyIn and TakeTaps skip their box steps and go on with
    // the animations alone.
    if (!own) return;
    SceneObject& model = engine.Instantiate(*own);
    room_->AddSubject(model);
    box_ = model.Get<GachaBoxModel>();
    // The light comes before the layer, since SetLight adds the copies of the ray that the layer
    // must reach.
    const BoxLight light = GetBoxLight(*rewardsGroup_);
    if (box_) box_->SetLight(light.colour, light.rays);
    room_->SetRenderingLayer(model);  // the rays, too
}

Routine GachaBoxOpenDialog::FlyIn() {
    if (intoAni) intoAni->PlayFromStart();
    if (box_) co_await box_->Land();
    while (intoAni && intoAni->IsPlaying()) co_await NextFrame{};
    co_await TakeTaps();

    if (box_) box_->StandStill();
    GetEngine().audio.Post(
        {.event = "gacha-loop", .action = AudioAction::Stop, .parent = &Object()});
    co_await Seconds{silenceSecs};
    GetEngine().audio.Post(openSound);
    if (openAni) openAni->PlayFromStart();
    if (box_) co_await box_->Open();
    while (openAni && openAni->IsPlaying()) co_await NextFrame{};
    StartActualSequence();  // unless the animation has done so
    if (introRendering) introRendering->SetRenderingEnabled(false);
}

// Enter, which may have led here, taps the box and goes on from what was in it.
void GachaBoxOpenDialog::OnStruck(Key key) {
    if (key != Key::Enter) return BaseDialog::OnStruck(key);
    // Counted even when no tap is awaited; TakeTaps clears the count before it waits again.
    ++presses_;
    std::vector<AbstractRewardScreen*> screens;
    Object().FindAll(screens);
    for (AbstractRewardScreen* screen : screens) screen->GoOn();
}

// Taps do not count while the box answers the one before.
Routine GachaBoxOpenDialog::TakeTaps() {
    constexpr double kSecondsToHint = 4;
    // At least one tap is wanted, even when the configured counts are zero.
    const int wanted = std::max(1, GetEngine().chance.Range(minTapCount, maxTapCount + 1));
    for (int tap = 0; tap < wanted; ++tap) {
        if (box_) box_->Rest();
        presses_ = 0;
        // The wait starts afresh for each tap, but a hint once shown stays until the last tap is
        // answered.
        const double patience = GetEngine().time.game + kSecondsToHint;
        while (presses_ == 0) {
            if (GetEngine().time.game > patience) SetActiveIfExists(hint, true);
            co_await NextFrame{};
        }
        if (!tapSounds.empty()) {
            // The sounds follow the taps and the last one repeats: with two sounds, taps 0, 1 and
            // 2 play sounds 0, 1 and 1.
            const size_t note = std::min<size_t>(tap, tapSounds.size() - 1);
            GetEngine().audio.Post(tapSounds[note]);
        }
        if (tapAni) tapAni->PlayFromStart();
        if (box_) co_await box_->TakeTap();
        while (tapAni && tapAni->IsPlaying()) co_await NextFrame{};
    }
    SetActiveIfExists(hint, false);
}

void GachaBoxOpenDialog::ShowDirectly() {
    if (introRendering) introRendering->HideCamAndImage();
    SetAllActive(false, disableForNoFlyIn);
    if (rewardSeqHolder) {
        rewardSeqHolder->SetSiblingIndex(Object().Children().size() - 1);
        auto& group = AddMissingComponent<CanvasGroup>(*rewardSeqHolder);
        group.alpha = 0;
        GetEngine().tweens.Start(To(AlphaOf(group), 1, {.seconds = 0.3}));
    }
    StartActualSequence();
}

void GachaBoxOpenDialog::OnRewardsEvent(const UIAnimSequencer::EventData& event) {
    // The subscription goes by event name, not by sequencer, so the sender is checked here:
    // another sequencer may use the same name.
    if (event.Sequencer == openAni) StartActualSequence();
}

void GachaBoxOpenDialog::StartActualSequence() {
    if (!std::exchange(startedActualSeq_, true)) StartRoutine(ShowRewards());
}

// The show is over at once without screens for rewards. The box may still lose its lid behind them.
Routine GachaBoxOpenDialog::ShowRewards() {
    if (introRendering && introRendering->image) introRendering->image->SetEnabled(false);
    const auto& config = RewardingUiOf(gameConfig_->Data());
    auto* screens = assets_->LoadAndInstantiate<RewardsScreenSequence>(
        config.rewardsScreenSequence(), rewardSeqHolder ? rewardSeqHolder : &Object());
    if (screens) co_await screens->StartSequence(rewardsGroup_);
    // PlaceBox makes a room only when introRendering is set, so a living room_ vouches for that
    // pointer here.
    if (room_ && introRendering->image) {
        introRendering->SetRenderingEnabled(true);
        introRendering->image->SetEnabled(true);
    }
    if (outroAni) outroAni->PlayFromStart();
    while (outroAni && outroAni->IsPlaying()) co_await NextFrame{};
    // The music returns and listeners are told before the dialog closes, so closing comes last.
    GiveMusicBack();
    SequenceComplete.Dispatch();
    CloseImmediate();
}

void GachaBoxOpenDialog::TakeMusic() {
    tookMusic_ = true;
    sounds_->PauseMusic();
    GetEngine().audio.Post("gacha-loop", &Object());
}

void GachaBoxOpenDialog::GiveMusicBack() {
    // Called at the end of the show and again from OnDestroy; the flag makes the second call do
    // nothing, so the music is not resumed twice.
    if (!std::exchange(tookMusic_, false)) return;
    Audio& audio = GetEngine().audio;
    audio.Post({.event = "gacha-loop", .action = AudioAction::Stop, .parent = &Object()});
    if (!audio.IsActive("Music")) sounds_->ResumeMusic();
}

void GachaBoxOpenDialog::OnDestroy() {
    GiveMusicBack();
    // The room was instantiated without the dialog as its parent, so it would not go with it.
    if (room_) room_->Object().Destroy();
}

}  // namespace grindle
