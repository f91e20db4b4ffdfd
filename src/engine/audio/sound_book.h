#pragma once

#include <cstdint>
#include <map>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/audio/tones.h"
#include "foundation/threads/thread.h"

namespace grindle {

struct Sound {
    std::vector<int16_t> samples;
    bool loops = false;
};

// Every sound event by its name, and what is heard of it. Sounds are made when they are first
// needed.
//
//     {
//       "ui-button-tap": {"tones": [{"wave": "sine", "notes": "E6>A6", "length": 0.07}]},
//       "Music": {"group": "Music", "items": {"menu": {"loop": 16, "tones": [...]}, ...}},
//       "match-won": "round-won",
//       "swing": {"reach": 24, "tones": [...]}
//     }
//
// An event with items sounds as the one that it is switched to; an item "*" stands for all others.
class SoundBook {
  public:
    class Item {
      public:
        std::shared_ptr<const Sound> Made() const;
        // Makes all loops in a thread, as one takes longer than a picture.
        void MakeAhead() const;

      private:
        friend class SoundBook;
        struct Ahead {
            std::shared_ptr<const Sound> sound;
            Thread thread;
        };

        std::vector<Tone> tones_;
        float loopSeconds_ = 0;
        mutable std::shared_ptr<const Sound> made_;
        mutable std::shared_ptr<Ahead> ahead_;  // being made
    };
    struct Event {
        std::string group = "Sfx";
        // How far from its object the sound is heard; with none it is the same everywhere.
        float reach = 0;
        std::map<std::string, Item, std::less<>> items;

        // The item that sounds; null when the event has no such item.
        const Item* Find(std::string_view item) const;
    };

    SoundBook() = default;
    // Reads the text above; throws an Error that names the event at fault.
    explicit SoundBook(std::string_view json);

    const Event* Find(std::string_view name) const;
    void MakeLoopsAhead() const;
    const std::map<std::string, Event, std::less<>>& Events() const { return events_; }

  private:
    std::map<std::string, Event, std::less<>> events_;
};

}  // namespace grindle
