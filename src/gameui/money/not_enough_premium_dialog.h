/*
 * Declares a dialog that joins a currency notice with a video offer, and remembers a started video
 * so that it can close afterwards.
 */
#pragma once

#include "gameui/dialogs/base_dialog.h"
#include "gameui/money/video_ads_ui.h"

namespace grindle {

class VideoAdsHelper;

// Says which money the player lacks, and offers a video that brings some.
class NotEnoughPremiumDialog : public BaseDialog {
  public:
    VideoAdsUi* videoAdsUi = nullptr;
    Label* dontHaveCurrency = nullptr;
    CurrencySymbol* currencySym = nullptr;
    ButtonSymbol* additionalCloseBtn = nullptr;

    // Needs Inject first, as it uses videoAdsHelper_ without a check.
    void Populate(const CurrencyTemplate& currency);

    void Inject(Container& scope) override;
    void OnStart() override;
    void OnUpdate() override;

    static constexpr auto Fields() {
        using N = NotEnoughPremiumDialog;
        return FieldsOf<&N::videoAdsUi, &N::dontHaveCurrency, &N::currencySym,
                        &N::additionalCloseBtn>(BaseDialog::Fields());
    }

  private:
    const VideoAdTemplate* VideoAd() const;
    void OnVideoAdButtonClicked();

    VideoAdsHelper* videoAdsHelper_ = nullptr;
    // Set by the click that starts the video, not by its end.
    bool isWatched_ = false;
};

}  // namespace grindle
