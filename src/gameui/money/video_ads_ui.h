#pragma once

#include "engine/ui/graphics/label.h"
#include "gameui/symbols/currency_symbol.h"
#include "uikit/controls/button_symbol.h"

namespace grindle {

class VideoAdsHelper;
struct VideoAdTemplate;

// Offers a video that pays for being watched: what it brings, and how many are left. Each part may
// be missing.
class VideoAdsUi : public Component {
  public:
    std::vector<SceneObject*> readyGos;     // seen while there is a service with a video
    std::vector<SceneObject*> notReadyGos;  // and while there is none
    std::vector<SceneObject*> canWatchGos;  // while the player may watch another one
    std::vector<SceneObject*> cannotWatchGos;
    ButtonSymbol* watchBtn = nullptr;
    CurrencySymbol* rewardSymbol = nullptr;
    Label* descriptionTxt = nullptr;
    Label* restrictionTxt = nullptr;

    Signal<> ShowAdClicked;

    void Populate(const VideoAdTemplate* videoAd);

    void Inject(Container& scope) override;
    void OnStart() override;
    void OnUpdate() override { UpdateRestrictions(); }

    static constexpr auto Fields() {
        using V = VideoAdsUi;
        return FieldsOf<&V::readyGos, &V::notReadyGos, &V::canWatchGos, &V::cannotWatchGos,
                        &V::watchBtn, &V::rewardSymbol, &V::descriptionTxt, &V::restrictionTxt>();
    }

  private:
    void UpdateRestrictions() const;
    void OnWatchClicked(ButtonSymbol&) { ShowAdClicked.Dispatch(); }

    VideoAdsHelper* videoAdsHelper_ = nullptr;
    const VideoAdTemplate* videoAd_ = nullptr;
};

}  // namespace grindle
