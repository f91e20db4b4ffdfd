#pragma once

#include "engine/objects/fields.h"
#include "foundation/signals/connection.h"

namespace grindle {

class Guild;
class UserProfile;

// Shows one thing to members of a guild and another one to everybody else, as that changes.
class SideBarContentSwitcher : public Component {
  public:
    SceneObject* guildContent = nullptr;
    SceneObject* noGuildContent = nullptr;

    void RePopulate();

    void OnCreate() override;
    void Inject(Container& scope) override;
    void OnEnable() override;
    void OnDisable() override { guildChanges_ = {}; }

    static constexpr auto Fields() {
        return FieldsOf<&SideBarContentSwitcher::guildContent,
                        &SideBarContentSwitcher::noGuildContent>();
    }

  private:
    void OnGuildChanged(Guild*) { RePopulate(); }

    UserProfile* user_ = nullptr;
    Connection guildChanges_;
};

}  // namespace grindle
