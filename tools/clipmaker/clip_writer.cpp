/*
 * Writes pictures and sound into one Ogg file, with Theora for the pictures and Vorbis for the
 * sound. Each stream is cut into pages, which are kept in memory with a time in seconds. Add takes
 * the pictures in order, and Finish encodes the last one and the sound, sorts the pages of both
 * streams by time and joins them.
 */
#include "clipmaker/clip_writer.h"

#include <vorbis/vorbisenc.h>

#include <algorithm>

#include "engine/audio/tones.h"
#include "foundation/core/errors.h"

namespace grindle {

namespace {

// Ogg wants the first page of every stream before anything else, and the other headers before the
// data. Times below zero sort them that way.
constexpr double kFirst = -2;  // the pages that say what a stream is
constexpr double kHeaders = -1;

// One channel of a picture. The size has to stay above the bytes, which are initialised from it,
// and Whole points into them, so the plane must outlive the encoder call.
struct Plane {
    int width;
    int height;
    std::vector<uint8_t> bytes = std::vector<uint8_t>(static_cast<size_t>(width) * height, 128);

    th_img_plane Whole() { return {width, height, width, bytes.data()}; }
};

// Rounds to the nearest whole number and keeps it in range: 234.6 becomes 235 and 300 becomes 255.
uint8_t Byte(double value) {
    return static_cast<uint8_t>(std::clamp(value + 0.5, 0.0, 255.0));
}

}  // namespace

ClipWriter::ClipWriter(int width, int height, int picturesPerSecond) {
    th_info_init(&info_);
    info_.pic_width = static_cast<ogg_uint32_t>(width);
    info_.pic_height = static_cast<ogg_uint32_t>(height);
    // Theora needs sides that are multiples of 16, so they are rounded up: 1080 becomes 1088. The
    // pic sizes keep the part that is to be seen.
    info_.frame_width = (info_.pic_width + 15) & ~15u;
    info_.frame_height = (info_.pic_height + 15) & ~15u;
    info_.fps_numerator = static_cast<ogg_uint32_t>(picturesPerSecond);
    info_.fps_denominator = 1;
    info_.pixel_fmt = TH_PF_420;
    info_.quality = 36;  // of 63
    encoder_ = th_encode_alloc(&info_);
    if (!encoder_) throw Error("There can be no such clip.");
    ogg_stream_init(&stream_, 1);
    th_comment comment;
    th_comment_init(&comment);
    ogg_packet packet;
    // Just the first header packet gets kFirst. Flushing after each one gives it a page of its
    // own.
    for (double time = kFirst; th_encode_flushheader(encoder_, &comment, &packet) > 0;
         time = kHeaders) {
        ogg_stream_packetin(&stream_, &packet);
        TakePages(stream_, time, true);
    }
    th_comment_clear(&comment);
}

ClipWriter::~ClipWriter() {
    ogg_stream_clear(&stream_);
    th_encode_free(encoder_);
    th_info_clear(&info_);
}

// Holds each picture back until the next one comes, because the encoder must be told with the last
// picture that it is the last.
void ClipWriter::Add(const Image& picture) {
    if (pending_.width > 0) Encode(pending_, false);
    pending_ = picture;
}

void ClipWriter::Encode(const Image& picture, bool last) {
    const auto width = static_cast<int>(info_.frame_width);
    const auto height = static_cast<int>(info_.frame_height);
    Plane light{width, height};
    Plane blue{width / 2, height / 2};
    Plane red{width / 2, height / 2};
    for (int y = 0; y < height; ++y) {
        for (int x = 0; x < width; ++x) {
            // The padding beyond the picture repeats its last column and row, which avoids a hard
            // edge there.
            const Colour32 c =
                picture.At(std::min(x, picture.width - 1), std::min(y, picture.height - 1));
            // Video range instead of full range: black becomes 16 and white about 235.
            light.bytes[static_cast<size_t>(y) * width + x] =
                Byte(16 + 0.257 * c.r + 0.504 * c.g + 0.098 * c.b);
            // The colour planes have half the width and height, so the top left pixel of each two
            // by two square stands for all four.
            if (x % 2 || y % 2) continue;
            const size_t half = static_cast<size_t>(y / 2) * (width / 2) + x / 2;
            blue.bytes[half] = Byte(128 - 0.148 * c.r - 0.291 * c.g + 0.439 * c.b);
            red.bytes[half] = Byte(128 + 0.439 * c.r - 0.368 * c.g - 0.071 * c.b);
        }
    }
    th_ycbcr_buffer planes = {light.Whole(), blue.Whole(), red.Whole()};
    th_encode_ycbcr_in(encoder_, planes);
    ogg_packet packet;
    while (th_encode_packetout(encoder_, last, &packet) > 0) {
        ogg_stream_packetin(&stream_, &packet);
        time_ = th_granule_time(encoder_, packet.granulepos);
        TakePages(stream_, time_, last);
    }
}

void ClipWriter::EncodeSound(std::span<const float> sound) {
    vorbis_info info;
    vorbis_info_init(&info);
    if (vorbis_encode_init_vbr(&info, 1, kSampleRate, 0.2f) != 0) throw Error("No sound.");
    vorbis_comment comment;
    vorbis_comment_init(&comment);
    vorbis_dsp_state state;
    vorbis_analysis_init(&state, &info);
    vorbis_block block;
    vorbis_block_init(&state, &block);
    ogg_stream_state stream;
    // The number must differ from that of the picture stream, which is 1, as players tell the
    // streams of a file apart by it.
    ogg_stream_init(&stream, 2);

    ogg_packet headers[3];
    vorbis_analysis_headerout(&state, &comment, &headers[0], &headers[1], &headers[2]);
    for (ogg_packet& header : headers) {
        ogg_stream_packetin(&stream, &header);
        TakePages(stream, &header == headers ? kFirst : kHeaders, true);
    }
    constexpr size_t kPiece = 1024;
    for (size_t start = 0; start <= sound.size(); start += kPiece) {
        const size_t count = std::min(kPiece, sound.size() - start);
        std::copy_n(sound.begin() + start, count,
                    vorbis_analysis_buffer(&state, static_cast<int>(kPiece))[0]);
        vorbis_analysis_wrote(&state, static_cast<int>(count));  // none: the end
        while (vorbis_analysis_blockout(&state, &block) == 1) {
            vorbis_analysis(&block, nullptr);
            vorbis_bitrate_addblock(&block);
            ogg_packet packet;
            while (vorbis_bitrate_flushpacket(&state, &packet)) {
                ogg_stream_packetin(&stream, &packet);
                // Vorbis counts its positions in samples, so dividing by the rate gives seconds,
                // the same unit as for the pictures.
                TakePages(stream, static_cast<double>(packet.granulepos) / kSampleRate, false);
            }
        }
        if (count == 0) break;
    }
    TakePages(stream, static_cast<double>(sound.size()) / kSampleRate, true);
    ogg_stream_clear(&stream);
    // The block and the state go before the info, which they still refer to.
    vorbis_block_clear(&block);
    vorbis_dsp_clear(&state);
    vorbis_comment_clear(&comment);
    vorbis_info_clear(&info);
}

// Moves finished pages from the stream to the list. Without flush just the full ones come out;
// with it, whatever is waiting does. The bytes are copied, since a page merely points into memory
// of the stream that later calls use again.
void ClipWriter::TakePages(ogg_stream_state& stream, double time, bool flush) {
    ogg_page page;
    while (flush ? ogg_stream_flush(&stream, &page) : ogg_stream_pageout(&stream, &page)) {
        Page& kept = pages_.emplace_back(Page{time, {}});
        kept.bytes.assign(page.header, page.header + page.header_len);
        kept.bytes.insert(kept.bytes.end(), page.body, page.body + page.body_len);
    }
}

// To be called once, after the last Add. Without sound the file has the picture stream alone.
std::vector<uint8_t> ClipWriter::Finish(std::span<const float> sound) {
    if (pending_.width > 0) Encode(pending_, true);
    if (!sound.empty()) EncodeSound(sound);
    // Stable, because pages of one stream may share a time and must keep their order. At equal
    // times the pictures also stay ahead of the sound, which was added later.
    std::stable_sort(pages_.begin(), pages_.end(),
                     [](const Page& a, const Page& b) { return a.time < b.time; });
    std::vector<uint8_t> file;
    for (const Page& page : pages_) file.insert(file.end(), page.bytes.begin(), page.bytes.end());
    return file;
}

}  // namespace grindle
