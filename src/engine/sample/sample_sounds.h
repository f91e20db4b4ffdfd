#pragma once

#include <string>

#include "engine/objects/component.h"
#include "engine/objects/fields.h"
#include "engine/ui/controls/slider.h"
#include "engine/ui/controls/toggle.h"

namespace grindle {

// What a click on its button sounds like.
class ClickSound : public Component {
  public:
    std::string event;

    void OnWake() override;

    static constexpr auto Fields() { return FieldsOf<&ClickSound::event>(); }

  private:
    void Play();
};

// Music with a switch and a volume.
class MusicControls : public Component {
  public:
    Toggle* on = nullptr;
    Slider* volume = nullptr;
    std::string track;

    void OnWake() override;

    static constexpr auto Fields() {
        return FieldsOf<&MusicControls::on, &MusicControls::volume, &MusicControls::track>();
    }

  private:
    void SetPlaying(bool playing);
    void SetVolume(float share);
};

}  // namespace grindle
