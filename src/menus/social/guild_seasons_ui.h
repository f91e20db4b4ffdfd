#pragma once

#include "engine/ui/controls/slider.h"
#include "engine/ui/graphics/label.h"
#include "uikit/controls/button_symbol.h"

namespace grindle {

class MetaUi;
class ServerTime;
class UserProfile;
struct GuildSeasonTemplate;

// How far the player's guild has come in its season, what he has added today, how long both last,
// and what there is to claim.
class GuildSeasonsUi : public Component {
  public:
    Slider* guildProgress = nullptr;
    Label* guildProgressTxt = nullptr;
    Label* guildProgressResetTxt = nullptr;
    Slider* personalProgress = nullptr;
    Label* personalProgressTxt = nullptr;
    Label* personalProgressResetTxt = nullptr;
    Label* stageTxt = nullptr;
    ButtonSymbol* claimBtn = nullptr;

    void Inject(Container& scope) override;
    void OnStart() override;
    void OnUpdate() override;

    static constexpr auto Fields() {
        using G = GuildSeasonsUi;
        return FieldsOf<&G::guildProgress, &G::guildProgressTxt, &G::guildProgressResetTxt,
                        &G::personalProgress, &G::personalProgressTxt, &G::personalProgressResetTxt,
                        &G::stageTxt, &G::claimBtn>();
    }

  private:
    void ShowStage(const GuildSeasonTemplate& season, int points) const;
    void OnClaimClicked(ButtonSymbol&);

    MetaUi* metaUi_ = nullptr;
    ServerTime* time_ = nullptr;
    UserProfile* user_ = nullptr;
};

}  // namespace grindle
