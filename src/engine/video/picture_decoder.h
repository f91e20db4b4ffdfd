#pragma once

#include <memory>

#include "engine/render/picture/image.h"
#include "engine/video/video_clip.h"

namespace grindle {

// The pictures of a clip, one after the other.
class PictureDecoder {
  public:
    // Starts with a clip; throws an Error when that has no pictures.
    explicit PictureDecoder(std::shared_ptr<const VideoClip> clip);
    ~PictureDecoder();

    // Goes on to the next picture; false at the end of the clip.
    bool Next();
    // The time until which the current picture is shown, in seconds from the start of the clip.
    double ShownUntil() const;
    void Read(Image& picture) const;

  private:
    struct Parts;
    std::unique_ptr<Parts> parts_;
};

}  // namespace grindle
