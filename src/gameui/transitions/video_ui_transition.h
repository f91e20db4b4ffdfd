#pragma once

#include <string>

#include "engine/video/video_player.h"
#include "uikit/sequences/ui_anim_sequence.h"
#include "uikit/transitions/qz_ui_transition.h"

namespace grindle {

class GameAssetLoader;

// A cover that shows a film, and stays until that has ended, however soon everything is ready. A
// film that cannot be shown has ended at once.
class VideoUITransition : public QZUITransition {
  public:
    VideoPlayer* videoPlayer = nullptr;
    std::string clip;                            // the asset of the film
    UIAnimSequence* fadeOutAnimation = nullptr;  // optional
    bool fadeInWaitsForVideo = false;            // what it covers begins only when the film is over

    void Inject(Container& scope) override;
    void OnWake() override;
    void OnLateUpdate() override;

    static constexpr auto Fields() {
        using V = VideoUITransition;
        return FieldsOf<&V::videoPlayer, &V::clip, &V::fadeOutAnimation, &V::fadeInWaitsForVideo>(
            QZUITransition::Fields());
    }

  protected:
    void DoFadeIn(bool instantly) override;
    void DoFadeOut(bool) override {}  // with the end of the film

  private:
    bool IsFilmOver() const { return !videoPlayer || !videoPlayer->IsPlaying(); }
    void OnOutComplete() { OnFadedOut(); }

    GameAssetLoader* assets_ = nullptr;
    bool startedEnd_ = false;
};

}  // namespace grindle
