/*
 * Connects components to the engine's Audio: an enabled listener becomes the place to hear from,
 * and a volume is passed on to the group named like its object, on waking and on later changes.
 */
#include "engine/audio/audio_components.h"

#include "engine/frame/engine.h"
#include "engine/prototypes/prototypes.h"

namespace grindle {

void AudioListener::OnEnable() {
    GetEngine().audio.listener = &Object();
}

void AudioListener::OnDisable() {
    Weak<SceneObject>& listener = GetEngine().audio.listener;
    // Another listener may have taken over since; that one must stay.
    if (listener.Get() == &Object()) listener = {};
}

void AudioVolume::SetVolume(float volume) {
    volume_ = volume;
    GetEngine().audio.SetVolume(Object().name, volume);
}

void RegisterAudioComponents(Prototypes& prototypes) {
    prototypes.Register<AudioListener, AudioVolume, AudioGroup, AudioEventListener>();
}

}  // namespace grindle
