/*
 * Picks one stream out of an Ogg file held in memory and hands out its packets. Next first drains
 * the packets libogg has put together, then asks ReadPage for another page. Until a stream is
 * found, pages that open one are tested by Begins; afterwards pages go straight to stream_.
 */
#include "engine/video/ogg_track.h"

#include <algorithm>
#include <cstring>

namespace grindle {

OggTrack::OggTrack(std::span<const uint8_t> file, std::string_view beginning)
    : file_(file), beginning_(beginning) {
    ogg_sync_init(&sync_);
}

OggTrack::~OggTrack() {
    if (found_) ogg_stream_clear(&stream_);
    ogg_sync_clear(&sync_);
}

ogg_packet* OggTrack::Next() {
    while (true) {
        // A result below 0 means that something is missing, and the next packet may be whole again.
        while (const int got = found_ ? ogg_stream_packetout(&stream_, &packet_) : 0) {
            if (got > 0) return &packet_;
        }
        ogg_page page;
        if (!ReadPage(page)) return nullptr;
        if (found_) {
            ogg_stream_pagein(&stream_, &page);  // refuses pages of other streams
        } else {
            found_ = ogg_page_bos(&page) && Begins(page);
        }
    }
}

bool OggTrack::ReadPage(ogg_page& page) {
    while (ogg_sync_pageout(&sync_, &page) <= 0) {
        if (file_.empty()) return false;
        const size_t size = std::min<size_t>(file_.size(), 65536);
        // The file goes to libogg in pieces: 150000 bytes as 65536, 65536 and 18928.
        std::memcpy(ogg_sync_buffer(&sync_, static_cast<long>(size)), file_.data(), size);
        ogg_sync_wrote(&sync_, static_cast<long>(size));
        file_ = file_.subspan(size);
    }
    return true;
}

bool OggTrack::Begins(ogg_page& page) {
    ogg_stream_init(&stream_, ogg_page_serialno(&page));
    ogg_stream_pagein(&stream_, &page);
    ogg_packet first;
    // Peeking leaves the packet in the stream, so Next returns it as the first one.
    const bool wanted = ogg_stream_packetpeek(&stream_, &first) == 1 &&
                        std::string_view(reinterpret_cast<const char*>(first.packet),
                                         static_cast<size_t>(first.bytes))
                            .starts_with(beginning_);
    // Begins sets stream_ up anew for the next candidate, so a rejected one has to be freed here.
    if (!wanted) ogg_stream_clear(&stream_);
    return wanted;
}

}  // namespace grindle
