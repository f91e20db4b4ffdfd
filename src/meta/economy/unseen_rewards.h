#pragma once

#include "foundation/core/live.h"
#include "meta/economy/rewarding_group.h"
#include "meta/meta_ui.h"

namespace grindle {

class Container;
class UserProfile;

// What matches have brought and the player has not been shown yet, as he went on before. The menu
// shows all of it in one go.
class UnseenRewards : public Live {
  public:
    void Inject(Container& session);

    void Add(RewardingGroup& match);
    void WasSeen(const RewardingStep& step);

  private:
    void Show(MetaUi::Done done);

    UserProfile* user_ = nullptr;
    MetaUi* ui_ = nullptr;
    RewardingGroup::Steps steps_;
    bool waits_ = false;  // for the menu
};

}  // namespace grindle
