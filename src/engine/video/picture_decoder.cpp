/*
 * Decodes the Theora stream of a clip picture by picture and converts the current one to RGB on
 * request. The constructor reads the headers and the first picture, so ShownUntil and Read have
 * something to work on at once. Next moves one packet on without converting it, so a picture can
 * be skipped without the cost of Read.
 */
#include "engine/video/picture_decoder.h"

#include <theora/theoradec.h>

#include <algorithm>

#include "engine/video/ogg_track.h"
#include "foundation/core/errors.h"

namespace grindle {

struct PictureDecoder::Parts {
    // The track looks into the clip's bytes, so clip is declared before it: made earlier,
    // destroyed later.
    explicit Parts(std::shared_ptr<const VideoClip> given)
        : clip(std::move(given)), track(clip->File(), "\x80theora") {
        th_info_init(&info);
        th_comment_init(&comment);
        ogg_packet* packet = track.Next();
        while (packet && th_decode_headerin(&info, &comment, &setup, packet) > 0) {
            packet = track.Next();
        }
        // The headers end with the first picture.
        if (packet) decoder = th_decode_alloc(&info, setup);
        // Without usable headers or a picture, decoder stays null and planes stay empty, and the
        // constructor of PictureDecoder throws.
        if (decoder) Decode(*packet);
    }
    ~Parts() {
        th_decode_free(decoder);
        th_setup_free(setup);
        th_comment_clear(&comment);
        th_info_clear(&info);
    }

    void Decode(ogg_packet& packet) {
        ogg_int64_t granule = 0;
        if (th_decode_packetin(decoder, &packet, &granule) < 0) return;  // the old picture stays
        shownUntil = th_granule_time(decoder, granule);
        // This fills in pointers to the decoder's own buffers, so planes must not outlive it.
        th_decode_ycbcr_out(decoder, planes);
    }

    std::shared_ptr<const VideoClip> clip;
    OggTrack track;
    th_info info;
    th_comment comment;
    th_setup_info* setup = nullptr;
    th_dec_ctx* decoder = nullptr;
    th_ycbcr_buffer planes{};
    double shownUntil = 0;
};

PictureDecoder::PictureDecoder(std::shared_ptr<const VideoClip> clip)
    : parts_(std::make_unique<Parts>(std::move(clip))) {
    if (!parts_->planes[0].data) throw Error("The clip has no pictures.");
}

// Defined here, where Parts is complete, as unique_ptr needs that to delete it.
PictureDecoder::~PictureDecoder() = default;

bool PictureDecoder::Next() {
    ogg_packet* packet = parts_->track.Next();
    if (packet) parts_->Decode(*packet);
    return packet;
}

double PictureDecoder::ShownUntil() const {
    return parts_->shownUntil;
}

void PictureDecoder::Read(Image& picture) const {
    const th_info& info = parts_->info;
    const auto& [light, blue, red] = parts_->planes;
    const int width = static_cast<int>(info.pic_width);
    const int height = static_cast<int>(info.pic_height);
    if (picture.width != width || picture.height != height) picture = Image(width, height);
    // The colours may have half as many pixels.
    const int across = light.width / blue.width;
    const int down = light.height / blue.height;
    // Fixed point with 8 binary places, where adding 128 rounds. Without colour, a light of 235
    // gives 298 * 219 = 65262 and so 255, and one of 16 gives 0.
    const auto byte = [](int value) {
        return static_cast<uint8_t>(std::clamp((value + 128) >> 8, 0, 255));
    };
    for (int y = 0; y < height; ++y) {
        const int row = y + static_cast<int>(info.pic_y);
        const uint8_t* lights = light.data + row * light.stride;
        // The division comes first: with down at 2, rows 6 and 7 both use colour row 3.
        const uint8_t* blues = blue.data + row / down * blue.stride;
        const uint8_t* reds = red.data + row / down * red.stride;
        Colour32* out = &picture.At(0, y);
        for (int x = 0; x < width; ++x) {
            const int column = x + static_cast<int>(info.pic_x);
            const int l = 298 * (lights[column] - 16);
            const int b = blues[column / across] - 128;
            const int r = reds[column / across] - 128;
            *out++ = {byte(l + 409 * r), byte(l - 100 * b - 208 * r), byte(l + 516 * b)};
        }
    }
}

}  // namespace grindle
