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
    audio_->SetEnabled(kMusic, MusicEnabled());
    audio_->SetEnabled(kSfx, SfxEnabled());
    // How loud the groups are to each other.
    if (const SceneObject* volumes = scope_->Get<Prototypes>().Find("Audio")) {
        scope_->Get<Engine>().Instantiate(*volumes, scope_->Object());
    }
}

bool GameSounds::MusicEnabled() const {
    return device_->MusicEnabled.Get();
}

void GameSounds::SetMusicEnabled(bool enabled) {
    if (enabled == MusicEnabled()) return;
    device_->MusicEnabled.Set(enabled);
    audio_->SetEnabled(kMusic, enabled);
    if (enabled) {
        ResumeMusic();
    } else {
        PauseMusic();
    }
}

bool GameSounds::SfxEnabled() const {
    return device_->SfxEnabled.Get();
}

void GameSounds::SetSfxEnabled(bool enabled) {
    device_->SfxEnabled.Set(enabled);
    audio_->SetEnabled(kSfx, enabled);
}

bool GameSounds::SwitchMusic(std::string_view track) {
    if (!audio_->Post({.event = kMusic, .action = AudioAction::SetSwitch, .item = track})) {
        return false;
    }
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
