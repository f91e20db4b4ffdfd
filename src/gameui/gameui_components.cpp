/*
 * Makes the component classes of the game's screens known to the registry of prototypes, and one
 * animation action known to UIAnimAction. The classes travel purely as template arguments: no
 * component is made here, and nothing is read from a list at run time. The groups follow areas of
 * the UI, not dependencies, so a panel may well hold a part that is registered in another group. A
 * new component needs its header above and a place in one of the lists below.
 */
#include "gameui/gameui_components.h"

#include "engine/prototypes/prototypes.h"
#include "gameui/arenas/arena_panel_ui.h"
#include "gameui/arenas/trophy_division_ui.h"
#include "gameui/badges/rooster.h"
#include "gameui/bars/level_bars.h"
#include "gameui/boxes/gacha_box_dialog.h"
#include "gameui/boxes/gacha_box_open_dialog.h"
#include "gameui/boxes/gacha_box_reward_dialog.h"
#include "gameui/cards/character_card_button.h"
#include "gameui/cards/character_card_dialog.h"
#include "gameui/cards/character_card_upgraded_dialog.h"
#include "gameui/celebrations/hero_dialogs.h"
#include "gameui/celebrations/player_leveled_up_dialog.h"
#include "gameui/celebrations/unlock_dialogs.h"
#include "gameui/dialogs/animated_closable_dialog.h"
#include "gameui/dialogs/error_dialog.h"
#include "gameui/dialogs/game_ui_dialogs.h"
#include "gameui/feedback/feedback.h"
#include "gameui/gear/gear_panel.h"
#include "gameui/gems/choose_gem_dialog.h"
#include "gameui/gems/gem_list.h"
#include "gameui/gems/gem_sockets.h"
#include "gameui/guidance/lightbox_tutorial.h"
#include "gameui/guidance/lightbox_tutorial_overlay.h"
#include "gameui/guidance/tutorial_tryptic_dialog.h"
#include "gameui/heroes/animation_adder.h"
#include "gameui/heroes/close_up.h"
#include "gameui/heroes/gear_weapon_attacher.h"
#include "gameui/heroes/ultimate_panel.h"
#include "gameui/lists/list_status.h"
#include "gameui/money/convert_from_premium_dialog.h"
#include "gameui/money/currency_reward_dialog.h"
#include "gameui/money/not_enough_premium_dialog.h"
#include "gameui/players/player_avatar_list.h"
#include "gameui/players/player_name_field.h"
#include "gameui/players/player_panel.h"
#include "gameui/portraits/entity_portrait_panel.h"
#include "gameui/portraits/portrait_3d_panel.h"
#include "gameui/portraits/portrait_3d_target_control.h"
#include "gameui/rewards/arena_progress_reward_card.h"
#include "gameui/rewards/character_card_reward_card.h"
#include "gameui/rewards/gear_reward_card.h"
#include "gameui/rewards/level_reward_cards.h"
#include "gameui/rewards/money_reward_cards.h"
#include "gameui/rewards/reward_cards_sequence.h"
#include "gameui/rewards/reward_screen_background_scale.h"
#include "gameui/rewards/screens/reward_screens.h"
#include "gameui/rewards/screens/rewards_screen_sequence.h"
#include "gameui/root/root_ui.h"
#include "gameui/screens/screen_stack.h"
#include "gameui/sequencer/switch_music_action.h"
#include "gameui/stats/modifier_stat_display_ui.h"
#include "gameui/symbols/currency_symbol.h"
#include "gameui/texts/full_text_ui.h"
#include "gameui/transitions/game_ui_transition.h"
#include "gameui/transitions/game_ui_transitions.h"
#include "gameui/transitions/give_up_button.h"
#include "gameui/transitions/ui_transition_transitioner.h"
#include "gameui/transitions/video_ui_transition.h"
#include "gameui/trophies/divisions_dialog.h"
#include "gameui/trophies/trophies_changed_dialog.h"
#include "gameui/video/video_playback.h"

namespace grindle {

// Keeps no state of its own: the result lies wholly in the registry that is passed in and in the
// one behind UIAnimAction. It has to run before a prototype with one of these components is put to
// use, the root of all screens first of all.
void RegisterGameUiComponents(Prototypes& prototypes) {
    // GameRootUI must be among these, since InstallGameUi makes an instance of the prototype
    // ui/root and takes this component from it.
    prototypes.Register<GameRootUI, WorldSpaceUI, FullTextOverlay>();
    // A base class and the classes derived from it are listed separately: BaseDialog stands here,
    // and ChooseGemDialog, which derives from it, has its own entry with the gems.
    prototypes.Register<GameUiDialogs, BaseDialog, BasicDialog, AnimatedClosableDialog, ErrorDialog,
                        ScreenStack, ListStatus>();
    prototypes
        .Register<GameUiTransitions, GameUITransition, LevelLoadTransition, DefaultTransitionSymbol,
                  UITransitionTransitioner, VideoUITransition, GiveUpButton>();
    // Level bars for cards are not here but with the cards below. Feedback is a Triggerable as
    // well as a component, so a button of a prototype can set it off without code that knows the
    // class.
    prototypes.Register<PlayerLevelBar, HeroLevelBar, GearLevelBar, DivisionLevelBar,
                        ModifierStatDisplayUi, CurrencySymbol, Feedback>();
    prototypes.Register<LevelPanelUi, TrophyDivisionUi, ArenaPanelUi, GachaBoxUi, GachaBoxDialog,
                        GachaBoxOpenDialog, GachaBoxModel, GachaBoxRewardDialog>();
    prototypes.Register<Portrait3DPanel, Portrait3DTargetRotatable, Portrait3DTargetSwing,
                        ClassInfoAbilityElement, ClassInfoAbilityListElement, UltimatePanel>();
    prototypes.Register<Rooster, CharacterCardUi, CharacterCardButton, CharacterCardLevelBar,
                        CharacterCardDialog, CharacterCardUpgradedDialog, CharacterPerkDisplayUi>();
    // EntityPortraitPanel serves more than the players' screens: GearPanel points to one to show
    // the owner of a piece of gear.
    prototypes.Register<PlayerAvatarPanel, PlayerAvatarButton, PlayerAvatarList, PlayerNameField,
                        PlayerPanel, EntityPortraitPanel, RewardCardsSequence>();
    // GearPanel leaves the showing of its rarity to a RarityPanel, so a prototype that has both
    // needs both entries. It checks that part for null, so a prototype may also do without it.
    prototypes.Register<RarityPanel, GearPanel>();
    // These work together: GemListCategories has a GemList show the category that was picked, and
    // ChooseGemDialog fills itself with copies of a GemUi that it holds as its pattern.
    prototypes.Register<GemPanel, GemUi, GemList, GemListCategories, ChooseGemDialog, GemSockets>();
    // RewardCardsSequence is not in this group: it is registered above, next to the portraits.
    prototypes.Register<CurrencyRewardCard, TrophyRewardCard, HeroLevelingRewardCard,
                        PlayerLevelRewardCard, CharacterCardRewardCard, ArenaProgressRewardCard,
                        GearRewardCard>();
    prototypes.Register<RewardsScreenSequence, CurrencyRewardScreen, CharacterCardRewardScreen,
                        CharacterUnlockedRewardScreen>();
    prototypes.Register<HeroUnlockedDialog, HeroRewardDialog, HeroLeveledUpDialog, BuyHeroDialog,
                        PlayerLeveledUpDialog, GearLeveledUpDialog, GearRewardDialog,
                        ModeUnlockedDialog>();
    prototypes.Register<VideoAdsUi, NotEnoughPremiumDialog, ConvertFromPremiumDialog,
                        CurrencyRewardDialog>();
    prototypes.Register<DivisionsDialog, NextWinUi, DivisionSegmentsBar, DivisionSegmentStateUI,
                        TrophiesChangedDialog, TrophiesChangedSectionUi>();
    prototypes.Register<LightboxTutorial, LightboxTutorialButton, LightboxTutorialOverlay,
                        TutorialTrypticPanel, TutorialTrypticDialog>();
    prototypes.Register<Animator, CloseUp, GearWeaponAttacher, AnimationAdder>();
    prototypes.Register<VideoPlaybackScreen, RewardScreenBackgroundScaleStep>();
    // The action does not go into the prototypes passed in but through a static call of
    // UIAnimAction. A second call of this function with another registry would therefore reach the
    // same UIAnimAction again.
    UIAnimAction::Register<UIAnimSwitchMusicAction>();
}

}  // namespace grindle
