#pragma once

#include <functional>
#include <glm/vec3.hpp>
#include <map>
#include <set>
#include <string>
#include <string_view>
#include <vector>

#include "engine/audio/mixer.h"
#include "engine/audio/sound_book.h"
#include "foundation/core/live.h"

namespace grindle {

class SceneObject;

enum class AudioAction { Play, Stop, SetSwitch, FadeOut, AddPreset, RemovePreset, SetParameter };

// One request to the sound system, as tests and logs see it.
struct AudioPost {
    std::string_view event;
    AudioAction action = AudioAction::Play;
    std::string_view item;  // what is switched to; the name of a preset or parameter
    float value = 0;        // of a parameter; seconds of a fade
    const SceneObject* parent = nullptr;
    bool done = false;  // told to observers
};

// Everything that is heard. Sounds have names and belong to the object that they were posted on, or
// to nobody: the same event can sound on many objects and is asked for, switched and stopped on
// each. What repeats ends with its object; what ends by itself may finish. Sounds with a reach
// come from where their object is, as soon as somebody listens.
//
// Without a sound device it all works the same, silently.
class Audio {
  public:
    // Without a sound book there are no sounds.
    void SetBook(SoundBook book) { book_ = std::move(book); }
    // Makes repeating sounds ahead, so that music is there when it is asked for.
    void MakeLoopsAhead() const { book_.MakeLoopsAhead(); }

    // An event is refused (false) when the sound book has none such, or it must not begin now.
    // Other posts change what is sounding; a switch also what will: a running event goes on with
    // its new item. Presets and parameters are only reported.
    bool Post(const AudioPost& post);
    bool Post(std::string_view event, const SceneObject* parent = nullptr) {
        return Post({.event = event, .parent = parent});
    }
    // Switches the event and starts it, unless it sounds already.
    bool PostSwitch(std::string_view event, std::string_view item,
                    const SceneObject* parent = nullptr);
    // A sound that is no event, such as that of a film. Returns its voice in the mixer, or 0.
    int Play(std::shared_ptr<const Sound> sound, std::string_view group);
    bool IsActive(std::string_view event, const SceneObject* parent = nullptr) const;
    // Ends what repeats on an object that goes on as something else; on others it ends by itself.
    void StopLoops(const SceneObject& parent);

    // Where the sounds of objects are heard from.
    Weak<SceneObject> listener;

    // The volume of a group of events ("Music", "Sfx"), those underway included.
    void SetVolume(std::string_view group, float volume);
    float Volume(std::string_view group) const;
    // Switches a group on or off. While it is off none of its sounds begins; others go on.
    void SetEnabled(std::string_view group, bool enabled);

    // Sounds go on: once a frame, with the real seconds since the last.
    void Update(double seconds);

    // The observer is told of every request, whatever comes of it.
    std::function<void(const AudioPost&)> observer;
    Mixer mixer;
    // Whether a device takes the mix; otherwise time passes with the frames.
    bool heard = false;

  private:
    // An event on an object.
    struct Place {
        std::string event;
        const SceneObject* parent;
        LifeFlag life;
        bool Is(std::string_view name, const SceneObject* on) const {
            return event == name && parent == on && life.Alive();
        }
    };
    struct Switch : Place {
        std::string item;
    };
    struct Voice : Place {
        int id;
        std::string group;
        float reach;
        bool loops;
        glm::vec3 position{};  // where its object is, or was last
    };
    static Place PlaceOf(const AudioPost& post);
    std::vector<Switch>::iterator FindSwitch(const AudioPost& post);

    bool Do(const AudioPost& post);
    void ReportUnknown(std::string_view event);
    bool Play(const SoundBook::Event& event, const AudioPost& post, float fadeSeconds);
    bool SwitchTo(const SoundBook::Event& event, const AudioPost& post);
    bool Stop(const AudioPost& post, float fadeSeconds);
    void Follow(Voice& voice);
    Gain GainOf(const Voice& voice) const;

    SoundBook book_;
    std::vector<Switch> switches_;
    std::vector<Voice> voices_;
    std::map<std::string, float, std::less<>> volumes_;
    std::set<std::string, std::less<>> disabled_;  // groups
    std::set<std::string, std::less<>> unknown_;   // events that were asked for
};

}  // namespace grindle
