#include "meta/meta_installer.h"

#include "app/config/config.h"
#include "engine/container/container.h"
#include "engine/frame/engine.h"
#include "meta/ads/video_ads_helper.h"
#include "meta/economy/buying_helper.h"
#include "meta/economy/unseen_rewards.h"
#include "meta/guild/user_guild_notifications_manager.h"
#include "meta/leaderboards/leaderboard_api.h"
#include "meta/news/news_feeds_manager.h"
#include "meta/profile/session_string_replacer.h"
#include "meta/profile/user_profile.h"
#include "meta/profile/user_profile_auto_save.h"
#include "meta/services/uploads.h"
#include "social/chat/chat_channels.h"

namespace grindle {

void InstallSaves(Container& app, const std::filesystem::path& dataFolder) {
    app.BindSingle<Saves>([dataFolder](Container& scope) {
        return std::make_unique<Saves>(dataFolder, scope.Get<const ResourceStore>());
    });
}

void InstallMeta(Container& session) {
    session.BindInstance(session.Get<Engine>().chance);
    session.BindInstance(session.Get<Config>().Lang);
    BindCommand<UserProfileUploadSignal, UserProfileUploadCommand>(session);
    BindCommand<MatchResultUploadSignal, MatchResultUploadCommand>(session);
    session.BindSingle<UserProfile>().As<AnalyticPlayer>();
    session.BindSingle<ChatChannels>();
    session.BindSingle<UserGuildNotificationsManager>().Eager();
    session.BindSingle<BuyingHelper>();
    session.BindSingle<UnseenRewards>();
    session.BindSingle<LeaderboardApi>();
    session.BindSingle<NewsFeedsManager>();
    session.BindSingle<VideoAdsHelper>();
    session.BindSingle<StandardSessionStringReplacer>();
    session.BindComponent<UserProfileAutoSave>().Eager();
}

}  // namespace grindle
