/*
 * Ties the player's two sound switches to their audio groups, and starts, switches and stops the
 * music event. Inject has to come before OnInjected, where following the settings obeys both at
 * once, so music that is enabled begins there. Later changes of a setting call the same methods
 * again.
 */
#include "app/sound/game_sounds.h"

#include "app/settings/device_settings.h"
#include "engine/container/container.h"
#include "engine/frame/engine.h"
#include "engine/prototypes/prototypes.h"

namespace grindle {
namespace {

constexpr std::string_view kMusic = "Music";  // the event and its group
constexpr std::string_view kSfx = "Sfx";

}  // namespace

void GameSounds::Inject(Container& scope) {
    scope_ = &scope;
    scope.Get(device_);
    audio_ = &scope.Get<Engine>().audio;
}

void GameSounds::OnInjected() {
    device_->MusicEnabled.Follow(Bind<&GameSounds::ObeyMusicEnabled>(this));
    device_->SfxEnabled.Follow(Bind<&GameSounds::ObeySfxEnabled>(this));
    // How loud the groups are to each other.
    if (const SceneObject* volumes = scope_->Get<Prototypes>().Find("Audio")) {
        scope_->Get<Engine>().Instantiate(*volumes, scope_->Object());
    }
}

void GameSounds::ObeyMusicEnabled() {
    const bool enabled = device_->MusicEnabled.Get();
    // The group is switched on before the event is posted, as the engine begins nothing in a group
    // that is off.
    audio_->SetEnabled(kMusic, enabled);
    if (enabled) {
        ResumeMusic();
    } else {
        PauseMusic();
    }
}

void GameSounds::ObeySfxEnabled() {
    audio_->SetEnabled(kSfx, device_->SfxEnabled.Get());
}

bool GameSounds::SwitchMusic(std::string_view track) {
    if (!audio_->Post({.event = kMusic, .action = AudioAction::SetSwitch, .item = track})) {
        return false;
    }
    // While the music is off this begins nothing, but the track stays chosen for the ResumeMusic
    // call in ObeyMusicEnabled.
    ResumeMusic();
    return true;
}

void GameSounds::PauseMusic() {
    audio_->Post({.event = kMusic, .action = AudioAction::Stop});
}

void GameSounds::ResumeMusic() {
    audio_->Post(kMusic);
}

}  // namespace grindle
