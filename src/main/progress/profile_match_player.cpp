#include "main/progress/profile_match_player.h"

#include "app/features/game_features.h"
#include "config/meta/arenas.h"
#include "engine/container/container.h"
#include "meta/arenas/player_arenas.h"
#include "meta/economy/player_monies.h"
#include "meta/match/player_active_match.h"
#include "meta/profile/session_string_replacer.h"
#include "meta/profile/user_profile.h"

namespace grindle {

void ProfileMatchPlayer::Inject(Container& session) {
    session.Get(user_, texts_);
    features_ = &session.Get<GameFeatures>();
}

std::string ProfileMatchPlayer::Varnel() const {
    return user_->Profile.Varnel();
}
std::string ProfileMatchPlayer::Name() const {
    return user_->Profile.Name();
}
int ProfileMatchPlayer::Trophies() const {
    return user_->Profile.Monies.Trophies();
}
const TrophyDivision& ProfileMatchPlayer::Division() const {
    static const TrophyDivision none;
    const TrophyDivision* division = user_->Profile.Arenas.TrophiesDivision();
    return division ? *division : none;
}
MultiplayerMode ProfileMatchPlayer::Mode() const {
    return user_->MultiplayerMode();
}
WorldPlayerTO ProfileMatchPlayer::CreateWorldPlayerTO(const ArenaTemplate*) const {
    return user_->Profile.CreateWorldPlayerTO();
}
Replacements ProfileMatchPlayer::Descriptions() const {
    Replacements texts;
    texts_->SetStandardReplacers(texts);
    return texts;
}

bool ProfileMatchPlayer::MayEnter(const std::string& roomId) const {
    return !user_->Profile.ActiveMatch.IsSettled(roomId);
}

bool ProfileMatchPlayer::AlwaysAlone() const {
    const auto& flags = features_->Instance;
    return flags.Multiplayer_AlwaysAlone || flags.Game_SkipStart ||
           flags.Multiplayer_MaxPlayers > 0;
}

}  // namespace grindle
