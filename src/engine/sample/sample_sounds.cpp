/*
 * Turns clicks and the music controls into requests to the engine's audio. Components connect in
 * OnWake, so their fields have to be set by then.
 */
#include "engine/sample/sample_sounds.h"

#include "engine/frame/engine.h"
#include "engine/ui/controls/button.h"

namespace grindle {

void ClickSound::OnWake() {
    // Needs a Button on the same object.
    Object().Get<Button>()->clicked.Add(Bind<&ClickSound::Play>(this));
}

void ClickSound::Play() {
    GetEngine().audio.Post(event, &Object());
}

void MusicControls::OnWake() {
    // Track and volume are set before the music may start, so it does not begin with the wrong
    // ones. The controls are read once here, since their signals tell only of later changes.
    GetEngine().audio.Post({.event = "Music", .action = AudioAction::SetSwitch, .item = track});
    SetVolume(volume->Value());
    SetPlaying(on->IsOn());
    on->changed.Add(Bind<&MusicControls::SetPlaying>(this));
    volume->changed.Add(Bind<&MusicControls::SetVolume>(this));
}

void MusicControls::SetPlaying(bool playing) {
    const AudioAction action = playing ? AudioAction::Play : AudioAction::Stop;
    GetEngine().audio.Post({.event = "Music", .action = action});
}

void MusicControls::SetVolume(float share) {
    GetEngine().audio.SetVolume("Music", share);
}

}  // namespace grindle
