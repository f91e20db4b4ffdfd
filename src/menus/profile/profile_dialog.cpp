#include "menus/profile/profile_dialog.h"

#include "analytics/analytic_event_signal.h"
#include "engine/container/container.h"
#include "meta/guild/player_guild.h"
#include "meta/profile/user_profile.h"

namespace grindle {

void ProfileDialog::Inject(Container& scope) {
    BaseDialog::Inject(scope);
    scope.Get(user_, analytics_);
}

void ProfileDialog::OnStart() {
    BaseDialog::OnStart();
    initialName_ = user_->Profile.Name();
    initialAvatar_ = user_->Profile.AvatarId();
}

void ProfileDialog::OnCloseStart() {
    BaseDialog::OnCloseStart();
    const std::string& name = user_->Profile.Name();
    if (name != initialName_ || user_->Profile.AvatarId() != initialAvatar_) {
        user_->Profile.Guild.TellNameAndFace();
    }
    if (name.empty() || initialName_.empty() || name == initialName_) return;
    analytics_->Dispatch(AnalyticEvent("user.properties").AddToAttribute("player_name", name));
}

}  // namespace grindle
