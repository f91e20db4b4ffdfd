#include "meta/profile/player_profile.h"

#include "app/config/game_config_handle.h"
#include "engine/container/container.h"
#include "engine/math/chance.h"
#include "foundation/time/server_time.h"

namespace grindle {

PlayerProfile::PlayerProfile() = default;
PlayerProfile::~PlayerProfile() = default;

void PlayerProfile::Attach(std::unique_ptr<IPlayerComponent> component) {
    component->profile_ = this;
    components_.push_back(std::move(component));
    if (scope_) components_.back()->Inject(*scope_);
}

void PlayerProfile::Inject(Container& scope) {
    scope.Get(gameConfig_, time_, chance_);
    for (size_t i = 0; i < components_.size(); ++i) components_[i]->Inject(scope);
    scope_ = &scope;
}

void PlayerProfile::PopulateFromTO(PlayerProfileTO profileTO) {
    record_ = std::move(profileTO);
    for (const auto& component : components_) component->PopulateFromTO(record_);
    loaded_ = true;
    for (const auto& component : components_) component->OnAllComponentsPopulated();
}

PlayerProfileTO PlayerProfile::PopulateToTO() {
    for (const auto& component : components_) component->PopulateToTO(record_);
    return record_;
}

void PlayerProfile::SetName(const std::string& name) {
    if (name == Name()) return;
    BasicData().name = name;
    MarkDirty();
    NameChanged.Dispatch();
}

void PlayerProfile::SetAvatarId(uint32_t avatarId) {
    if (avatarId == AvatarId()) return;
    BasicData().avatarId = avatarId;
    MarkDirty();
    AvatarChanged.Dispatch();
}

const GameConfig& PlayerProfile::Config() const {
    return gameConfig_->Data();
}

const GameConfigCache& PlayerProfile::ConfigCache() const {
    return gameConfig_->Cache();
}

int64_t PlayerProfile::NowMs() const {
    return time_->GetCurrentTimeLongMs();
}

}  // namespace grindle
