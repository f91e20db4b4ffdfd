#pragma once

#include <optional>
#include <string>

#include "config/root/game_config.h"
#include "config/root/settings.h"
#include "config/ui/common.h"
#include "config/ui/match.h"
#include "config/ui/menu.h"

namespace grindle {

// The sections of the screens' configuration by their names: those of the menu, and those of
// matches. Where one is missing screens show less, but they show.
inline const UIFrontEndTemplate& FrontEndOf(const GameConfig& config) {
    return OrDefault(config.uiFrontEnd);
}
inline const UIInGameTemplate& InGameOf(const GameConfig& config) {
    return OrDefault(config.uiInGame);
}
inline const UICommonConfig& UiCommonOf(const GameConfig& config) {
    return OrDefault(FrontEndOf(config).common);
}
inline const UIMainMenuConfig& MainMenuOf(const GameConfig& config) {
    return OrDefault(FrontEndOf(config).mainMenu);
}
inline const UIMainMenuDialogs& MenuDialogsOf(const GameConfig& config) {
    return OrDefault(FrontEndOf(config).dialogs);
}
inline const UIRewardingConfig& RewardingUiOf(const GameConfig& config) {
    return OrDefault(FrontEndOf(config).rewarding);
}
inline const UIMainMenuGuilds& GuildUiOf(const GameConfig& config) {
    return OrDefault(FrontEndOf(config).guilds);
}
inline const UIMainMenuTournaments& TournamentUiOf(const GameConfig& config) {
    return OrDefault(FrontEndOf(config).tournaments);
}
inline const UIShopItems& ShopUiOf(const GameConfig& config) {
    return OrDefault(FrontEndOf(config).shopItems);
}
inline const UIOverlayConfig& OverlayUiOf(const GameConfig& config) {
    return OrDefault(InGameOf(config).overlay);
}
inline const UIWorldspaceConfig& WorldspaceUiOf(const GameConfig& config) {
    return OrDefault(InGameOf(config).worldspace);
}
inline const UIInGameEndingConfig& EndingUiOf(const GameConfig& config) {
    return OrDefault(InGameOf(config).ending);
}
inline const UIInGameGeneralConfig& InGameUiOf(const GameConfig& config) {
    return OrDefault(InGameOf(config).general);
}
inline const UICombatFeedback& CombatFeedbackOf(const GameConfig& config) {
    return OrDefault(InGameOf(config).feedback);
}
inline const FeedbackSettings& FeedbackSettingsOf(const GameConfig& config) {
    return OrDefault(OrDefault(config.Settings).feedback);
}

// How far a finger moves, in pixels, before it drags.
int GetPixelDragThreshold(const UICommonConfig& config, float dpi);

// The parts that a health bar is drawn in; none when the bar is to stay as it is.
std::optional<int> GetHealthBarDivisions(const UIOverlayConfig& config, float maxHealth);

// The size of the cells in which combat texts keep clear of each other.
float GetCombatTextCellSize(const UIOverlayConfig& config);

int GetDamageFontSize(const UICombatFeedback& config, float damage);

}  // namespace grindle
