/*
 * Declares a sequencer action that switches to a named piece of music, or pauses or resumes it, as
 * one enum field decides.
 */
#pragma once

#include "uikit/sequencer/ui_anim_action.h"

namespace grindle {

// Changes the music, or lets it pause and go on.
class UIAnimSwitchMusicAction : public UIAnimAction {
  public:
    enum class PlayPauseResume { Play, Pause, Resume };

    // Read for Play alone; Pause and Resume ignore it.
    std::string music;
    PlayPauseResume musicAction = PlayPauseResume::Play;

    void Cache(ObjectActionMap&) override {}
    void Prepare(ObjectActionMap&) override {}
    void Perform(double time, Sequence& sequence) override;

    static constexpr auto Fields() {
        return FieldsOf<&UIAnimSwitchMusicAction::music, &UIAnimSwitchMusicAction::musicAction>();
    }

  private:
    void SwitchMusic() const;
};

}  // namespace grindle
