/*
 * Changes the music at a given time of a UI sequence: Perform only inserts a callback, and
 * SwitchMusic does the work when it is called.
 */
#include "gameui/sequencer/switch_music_action.h"

#include "app/sound/game_sounds.h"
#include "engine/container/container.h"
#include "uikit/sequencer/ui_anim_sequencer.h"

namespace grindle {

void UIAnimSwitchMusicAction::Perform(double time, Sequence& sequence) {
    InsertCallback(time, sequence, [this] { SwitchMusic(); });
}

void UIAnimSwitchMusicAction::SwitchMusic() const {
    Container* services = Sequencer().Services();
    // Looked up at the moment of the call; without services or sounds nothing happens.
    GameSounds* sounds = services ? services->Find<GameSounds>() : nullptr;
    if (!sounds) return;
    switch (musicAction) {
        case PlayPauseResume::Play:
            // An empty name leaves the music as it is.
            if (!music.empty()) sounds->SwitchMusic(music);
            return;
        case PlayPauseResume::Pause:
            return sounds->PauseMusic();
        case PlayPauseResume::Resume:
            return sounds->ResumeMusic();
    }
}

}  // namespace grindle
