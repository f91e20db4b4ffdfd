#include "gameui/arenas/arena_panel_ui.h"

#include <algorithm>

#include "app/assets/game_asset_loader.h"
#include "config/gameplay/level_rules.h"
#include "config/gameplay/levels.h"
#include "config/meta/arenas.h"
#include "config/meta/gacha.h"
#include "config/meta/requirements.h"
#include "config/rules/ui_measures.h"
#include "config/transfer/match.h"
#include "config/transfer/profile_inventory.h"
#include "foundation/text/char_array.h"
#include "foundation/text/qz_lang.h"
#include "foundation/text/time_text.h"
#include "gameui/utils/pictures.h"
#include "meta/arenas/player_arenas.h"
#include "meta/economy/requirements.h"
#include "meta/match/player_active_match.h"
#include "meta/profile/user_profile.h"
#include "scenekit/objects/sceno_object_utils.h"

namespace grindle {
namespace {

// Whether the player has left a match of the arena against others that nobody has settled, and that
// may not have ended yet. Then a search usually leads back into it.
bool MayMatchGoOn(const PlayerProfile& profile, const ArenaTemplate& arena) {
    const MatchJoinInfoTO* match = profile.ActiveMatch.MatchJoinInfo();
    if (!match || !profile.ActiveMatch.ShouldTryRejoin()) return false;
    const LevelRuleTemplate* rules = match->setup->level()->ruleset();
    if (match->setup->arena_id != arena.id || !rules) return false;
    const auto* payload = dynamic_cast<const LevelRulePayload*>(rules);
    const int seconds =
        rules->startTimeSeconds + rules->endTimeSeconds + (payload ? payload->overtimeSeconds : 0);
    return rules->endTimeSeconds <= 0 || profile.NowMs() - match->timeMsecs < seconds * 1000;
}

}  // namespace

void ArenaPanelUi::Inject(Container& scope) {
    scope.Get(assets_, user_);
}

void ArenaPanelUi::ShowArena(const ArenaTemplate& arena, const LevelTemplate* level) {
    Arena = &arena;
    Level = level;
    drawnChest_ = nullptr;
    if (level && levelUi) levelUi->Populate(*level);
    if (nameTxt) nameTxt->SetText(arena.name.empty() ? arena.id : arena.name);
    if (descTxt) descTxt->SetText(arena.description);
    SetActiveIfExists(Icon, arena.uiIcon() != nullptr);
    if (Icon && arena.uiIcon()) Icon->SetSprite(assets_->Load<Sprite>(arena.uiIcon()));
    const ScenoAsset* large = UseLargeImage ? arena.uiLargeImage() : nullptr;
    const ScenoAsset* picture = large ? large : arena.uiImage();
    if (picture) ShowPicture(*assets_, BackgroundRawIcon, picture);
}

void ArenaPanelUi::Populate(const ArenaTemplate& arena, const LevelTemplate* level) {
    PlayerArenas& arenas = user_->Profile.Arenas;
    ShowArena(arena, level ? level : arenas.GetLevelNow(arena));
    const PlayerArenaProgressTO* progress = arenas.GetArenaProgress(arena);
    isLive_ = true;
    isOpen_ = progress != nullptr;
    const std::string missing =
        progress ? "" : Requirements::GetRequirement(user_->Profile, arena.requirement.Get());
    const bool isReady =
        !progress && Requirements::IsRequirementsMet(user_->Profile, arena.requirement.Get());
    SetActiveIfExists(UnlockedContainer, progress != nullptr);
    SetActiveIfExists(ReadyToUnlockContainer, isReady);
    SetActiveIfExists(LockedContainer, !progress && !isReady);
    if (LockedTxt) LockedTxt->SetText(missing);
    if (progress) {
        ShowChest(*progress);
    } else {
        ShowNeededDivision(arena);
    }
    seenChanges_ = user_->Profile.Changes;
}

void ArenaPanelUi::ShowNeededDivision(const ArenaTemplate& arena) const {
    if (!DivisionRequirementImage) return;
    const ScenoAsset* icon = nullptr;
    for (const auto& item : OrDefault(arena.requirement).requirements) {
        const auto* needed = As<RequireDivision>(item.Get());
        if (!icon && needed && needed->division()) icon = needed->division()->uiIcon();
    }
    SetActiveIfExists(DivisionRequirementImage, icon != nullptr);
    if (icon) DivisionRequirementImage->SetSprite(assets_->Load<Sprite>(icon));
}

void ArenaPanelUi::Populate(const PlayerArenaProgressTO& progress, const LevelTemplate* level) {
    const ArenaTemplate* arena = progress.childArena() ? progress.childArena() : progress.arena();
    if (!arena) return;
    isLive_ = false;
    ShowArena(*arena, level);
    SetActiveIfExists(UnlockedContainer, true);
    SetActiveIfExists(ReadyToUnlockContainer, false);
    SetActiveIfExists(LockedContainer, false);
    ShowChest(progress);
}

void ArenaPanelUi::OnUpdate() {
    if (!isLive_ || !Arena) return;
    if (!isOpen_) {
        // An arena may wait for anything, so each change of the profile counts.
        if (seenChanges_ != user_->Profile.Changes) Populate(*Arena);
        return;
    }
    PlayerArenas& arenas = user_->Profile.Arenas;
    const LevelTemplate* now = arenas.GetLevelNow(*Arena);
    if (now != Level) return Populate(*Arena, now);
    const PlayerArenaProgressTO* progress = arenas.GetArenaProgress(*Arena);
    if (progress) ShowChest(*progress);
}

void ArenaPanelUi::ShowChest(const PlayerArenaProgressTO& progress) {
    const GachaBoxTemplate* chest = progress.chestTemplate();
    if (chest && chest != std::exchange(drawnChest_, chest)) {
        if (chestNameTxt) chestNameTxt->SetText(chest->name);
        if (chestIcon && chest->icon()) chestIcon->SetSprite(assets_->Load<Sprite>(chest->icon()));
    }
    const int target = std::max(1, progress.chestProgressTarget);
    if (chestProgress) {
        chestProgress->SetValue(static_cast<float>(progress.chestProgress) /
                                static_cast<float>(target));
    }
    if (chestProgressTxt) {
        chestProgressTxt->SetText(CharArray::CleanShared()
                                      .Write(progress.chestProgress)
                                      .Write(" / ")
                                      .Write(progress.chestProgressTarget)
                                      .View());
    }
    ShowTimes(progress);
}

void ArenaPanelUi::ShowTimes(const PlayerArenaProgressTO& progress) const {
    PlayerArenas& arenas = user_->Profile.Arenas;
    const auto left = arenas.GetTimeToChestFinishOpen(progress);
    SetActiveIfExists(chestProgressingContainer, !left);
    SetActiveIfExists(chestOpeningContainer, left && left->count() > 0);
    SetActiveIfExists(chestReadyContainer, left && left->count() <= 0);
    if (chestCountDownTxt && left && left->count() > 0) {
        chestCountDownTxt->SetText(WriteLoc(CharArray::CleanShared(), *left).View());
    }
    if (!countDownToLvlChangeTxt || !Arena) return;
    if (MayMatchGoOn(user_->Profile, *Arena)) {
        return countDownToLvlChangeTxt->SetText(QZLang::Tran("arena-match-goes-on"));
    }
    const int64_t date = DateTimeToUnixMs(user_->Profile.Date());
    const auto change = arenas.Sequencer().GetTimeLeftToNextLeft(*Arena, date);
    countDownToLvlChangeTxt->SetText(WriteLoc(CharArray::CleanShared(), "arena-next-map",
                                              CharReplacer::CleanShared().Bind("timeLeft", change))
                                         .View());
}

}  // namespace grindle
