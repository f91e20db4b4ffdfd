#pragma once

#include <memory>
#include <optional>

#include "engine/objects/fields.h"
#include "engine/ui/graphics/ui_image.h"
#include "engine/video/picture_decoder.h"

namespace grindle {

// Shows a clip on an image, and lets its sound be heard.
class VideoPlayer : public Component {
  public:
    UiImage* screen = nullptr;  // by default the image on its own object

    // Plays a clip from the start. False when nothing can be seen of it.
    bool Play(std::shared_ptr<const VideoClip> clip);
    // Stops for good: nobody ever goes on with a clip.
    void Stop();
    bool IsPlaying() const { return pictures_.has_value(); }

    void OnCreate() override;
    void OnUpdate() override;
    void OnDisable() override { Stop(); }

    static constexpr auto Fields() { return FieldsOf<&VideoPlayer::screen>(); }

  private:
    void Show();

    std::optional<PictureDecoder> pictures_;
    std::shared_ptr<Texture> texture_;
    Image picture_;
    int voice_ = 0;
    double position_ = 0;
};

}  // namespace grindle
