/*
 * Binds the UI's services to containers at two levels: once for the app, and again for each login
 * session. Both levels go through InstallScopeUi, so each has its own RootUI, FullTextUI and skin
 * generator, while the root of all screens, the notices and the gear icons are bound to the app
 * alone.
 */
#include "gameui/gameui_installer.h"

#include "engine/prototypes/prototypes.h"
#include "gameui/dialogs/game_meta_ui.h"
#include "gameui/dialogs/notices.h"
#include "gameui/gear/gear_icon_generator.h"
#include "gameui/guidance/tutorial_lightbox.h"
#include "gameui/heroes/character_skin_generator.h"
#include "gameui/players/player_avatar_panel.h"
#include "gameui/rewards/reward_screen_background_scale.h"
#include "gameui/root/root_ui.h"
#include "gameui/screens/front_end_post_match_display.h"
#include "gameui/texts/full_text_ui.h"
#include "gameui/video/video_playback.h"
#include "uikit/root/safe_regions.h"

namespace grindle {

void InstallGameUi(Container& app) {
    app.BindSingle<SafeRegions>();
    app.BindSingle<Notices>();
    app.BindSingle<PlayerAvatarUtil>();
    app.BindSingle<GearIconGenerator>();  // one for all scopes: it has a light room for itself
    app.BindSingle<GameRootUI>([](Container& scope) {
        const SceneObject* root = scope.Get<Prototypes>().Find("ui/root");
        // Without this check a missing prototype would only show up later, as a null root handed
        // to InstantiateInjected.
        if (!root) throw Error("There is no prototype ui/root.");
        return scope.Get<GameAssetLoader>()
            .InstantiateInjected(root, scope.Object())
            ->Get<GameRootUI>();
    });
    // GearIconGenerator above asks its scope for a CharacterSkinGenerator, which is bound in here.
    InstallScopeUi(app);
}

void InstallSessionUi(Container& session) {
    InstallScopeUi(session);
    session.BindSingle<FrontEndPostMatchDisplay>();
    session.BindSingle<TutorialLightbox>();
    // Bound under its interface too: ChooseGemDialog, for one, asks for MetaUi and does not know
    // this class.
    session.BindSingle<GameMetaUi>().As<MetaUi>();
    BindCommand<VideoPlaybackSignal, VideoPlaybackCommand>(session);
}

void InstallScopeUi(Container& scope) {
    scope.BindSingle<RootUI>();
    scope.BindSingle<FullTextUI>();
    scope.BindSingle<CharacterSkinGenerator>();
    scope.BindSingle<RewardScreenBackgroundScaleSignal>();
}

}  // namespace grindle
