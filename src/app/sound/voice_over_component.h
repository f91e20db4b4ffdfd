#pragma once

#include <string>

#include "engine/objects/component.h"
#include "engine/objects/fields.h"

namespace grindle {

class GameConfigHandle;
struct SoundEvent;

// The voice of whoever speaks: one event that is switched from line to line. The records of the
// lines say which may interrupt another, waits for its end, or stays unsaid.
class VoiceOverComponent : public Component {
  public:
    std::string SwitchEventName;  // empty: mute

    // Says a line; false when it stays unsaid. One without a record is said at once.
    bool PostVoiceEvent(const std::string& voiceLineName);
    bool Play(const SoundEvent& soundEvent, const std::string& voiceLine);
    // Says a line when the current one has ended; in place of one that waits already.
    void Queue(const SoundEvent& soundEvent, const std::string& voiceLine);
    void StopQueue();
    void Stop();

    // The line that was played last; null before.
    const SoundEvent* LastVoiceEvent() const { return lastEvent_; }
    const std::string& LastVoiceLine() const { return lastLine_; }

    void Inject(Container& scope) override;

    static constexpr auto Fields() { return FieldsOf<&VoiceOverComponent::SwitchEventName>(); }

  private:
    bool IsSounding() const;
    Routine WaitAndPlay(const SoundEvent* soundEvent, std::string voiceLine);

    GameConfigHandle* gameConfig_ = nullptr;
    const SoundEvent* lastEvent_ = nullptr;
    std::string lastLine_;
    TaskletPtr queued_;
};

}  // namespace grindle
