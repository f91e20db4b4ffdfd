#pragma once

#include <ogg/ogg.h>
#include <theora/theoraenc.h>

#include <cstdint>
#include <span>
#include <vector>

#include "engine/render/picture/image.h"

namespace grindle {

// Writes the file of a clip: pictures as Theora, sound as Vorbis, both in Ogg.
class ClipWriter {
  public:
    ClipWriter(int width, int height, int picturesPerSecond);
    ~ClipWriter();
    ClipWriter(const ClipWriter&) = delete;
    ClipWriter& operator=(const ClipWriter&) = delete;

    void Add(const Image& picture);
    // Ends the clip with its sound: one channel, with as many samples a second as the mixer has.
    std::vector<uint8_t> Finish(std::span<const float> sound);

  private:
    struct Page {
        double time;
        std::vector<uint8_t> bytes;
    };

    void Encode(const Image& picture, bool last);
    void EncodeSound(std::span<const float> sound);
    void TakePages(ogg_stream_state& stream, double time, bool flush);

    th_info info_;
    th_enc_ctx* encoder_;
    ogg_stream_state stream_;
    Image pending_;  // the last one is told that it is
    double time_ = 0;
    std::vector<Page> pages_;
};

}  // namespace grindle
