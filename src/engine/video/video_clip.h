#pragma once

#include <cstdint>
#include <memory>
#include <vector>

namespace grindle {

struct Sound;

// A film as it is packed: an Ogg file with pictures (Theora) and perhaps sound (Vorbis).
class VideoClip {
  public:
    explicit VideoClip(std::vector<uint8_t> file) : file_(std::move(file)) {}

    static bool IsOne(const std::vector<uint8_t>& file);

    const std::vector<uint8_t>& File() const { return file_; }
    // All of its sound, as the mixer plays it; null when there is none.
    std::shared_ptr<const Sound> DecodeSound() const;

  private:
    std::vector<uint8_t> file_;
};

}  // namespace grindle
