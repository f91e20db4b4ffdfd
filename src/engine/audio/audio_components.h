#pragma once

#include <string>

#include "engine/objects/component.h"
#include "engine/objects/fields.h"

namespace grindle {

class Prototypes;

// The listener: sounds are heard from where its object is.
class AudioListener : public Component {
  public:
    void OnEnable() override;
    void OnDisable() override;
};

// The volume of the group of sounds that has the name of its object.
class AudioVolume : public Component {
  public:
    float Volume() const { return volume_; }
    void SetVolume(float volume);

    void OnWake() override { SetVolume(volume_); }

    static constexpr auto Fields() { return FieldsOf<&AudioVolume::volume_>(); }

  private:
    float volume_ = 1;
};

// A group among others that may have groups of its own below it.
class AudioGroup : public AudioVolume {};

// Names the event that its object stands for.
class AudioEventListener : public Component {
  public:
    std::string event;

    static constexpr auto Fields() { return FieldsOf<&AudioEventListener::event>(); }
};

// Lets prototypes have these components.
void RegisterAudioComponents(Prototypes& prototypes);

}  // namespace grindle
