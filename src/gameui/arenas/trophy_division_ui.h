#pragma once

#include "engine/objects/fields.h"
#include "engine/ui/graphics/label.h"
#include "engine/ui/graphics/ui_image.h"
#include "foundation/signals/connection.h"
#include "gameui/symbols/currency_symbol.h"
#include "uikit/controls/button_symbol.h"

namespace grindle {

class PlayerArenas;
class RootUI;
struct ScenoAsset;
struct TrophyDivision;

// A step of the trophy ladder; that of the player, if it is to follow him.
class TrophyDivisionUi : public Component {
  public:
    Label* divisionNameTxt = nullptr;  // all parts are optional
    Label* divisionNameAndTierTxt = nullptr;
    Label* divisionTierNumTxt = nullptr;
    CurrencySymbol* minTrophies = nullptr;
    UiImage* divisionIconImg = nullptr;
    UiImage* divisionIconLargeImg = nullptr;
    ButtonSymbol* clickToOpenTrophyProgress = nullptr;  // on one that follows the player
    bool autoFromUser = false;

    // Shows the lowest division for none.
    void Populate(const TrophyDivision* division);
    void SetAsAutoProfile(PlayerProfile* profile);

    void Inject(Container& scope) override;
    void OnStart() override;

    static constexpr auto Fields() {
        using T = TrophyDivisionUi;
        return FieldsOf<&T::divisionNameTxt, &T::divisionNameAndTierTxt, &T::divisionTierNumTxt,
                        &T::minTrophies, &T::divisionIconImg, &T::divisionIconLargeImg,
                        &T::clickToOpenTrophyProgress, &T::autoFromUser>();
    }

  private:
    void ShowIcon(UiImage* image, const ScenoAsset* icon) const;
    void OnDivisionChanged();
    void OnClicked(ButtonSymbol& button);

    GameAssetLoader* assets_ = nullptr;
    GameConfigHandle* gameConfig_ = nullptr;
    UserProfile* user_ = nullptr;
    RootUI* ui_ = nullptr;
    Weak<PlayerArenas> followed_;
    Connection changes_;
};

}  // namespace grindle
