#pragma once

#include <string_view>

#include "foundation/core/live.h"

namespace grindle {

class Audio;
class Container;
class DeviceSettings;

// What the player wants to hear, and the music: one event that changes its track and goes on. All
// other sounds are posted to the engine, which begins none that the player has switched off.
class GameSounds : public Live {
  public:
    void Inject(Container& scope);
    void OnInjected();

    // Changes the music; false when there is no such track. While it is off, this is for later.
    bool SwitchMusic(std::string_view track);
    void PauseMusic();
    void ResumeMusic();

  private:
    void ObeyMusicEnabled();
    void ObeySfxEnabled();

    Container* scope_ = nullptr;
    Audio* audio_ = nullptr;
    DeviceSettings* device_ = nullptr;
};

}  // namespace grindle
