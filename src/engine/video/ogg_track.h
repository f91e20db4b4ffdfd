#pragma once

#include <ogg/ogg.h>

#include <cstddef>
#include <cstdint>
#include <span>
#include <string_view>

namespace grindle {

// One of the streams that are woven together in an Ogg file, packet by packet.
class OggTrack {
  public:
    // The first stream whose packets begin like that. The file must exist as long as the track.
    OggTrack(std::span<const uint8_t> file, std::string_view beginning);
    ~OggTrack();
    OggTrack(const OggTrack&) = delete;
    OggTrack& operator=(const OggTrack&) = delete;

    // The next packet, good until the next call. Null at the end, or when there is no such stream.
    ogg_packet* Next();

  private:
    bool ReadPage(ogg_page& page);
    bool Begins(ogg_page& page);

    std::span<const uint8_t> file_;
    std::string_view beginning_;
    ogg_sync_state sync_;
    ogg_stream_state stream_{};
    ogg_packet packet_;
    bool found_ = false;
};

}  // namespace grindle
