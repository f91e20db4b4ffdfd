/*
 * Decides whether a voice line is said now, waits or stays unsaid, and posts it as a switch of one
 * audio event on this object. PostVoiceEvent weighs the line's record against lastEvent_ and hands
 * it to Play or Queue; a queued line comes back to Play through WaitAndPlay. Play notes the line
 * once the engine has taken it, and Stop forgets it. At most one line waits, in queued_.
 */
#include "app/sound/voice_over_component.h"

#include <utility>

#include "app/config/game_config_handle.h"
#include "config/gameplay/visuals.h"
#include "engine/container/container.h"
#include "engine/frame/engine.h"

namespace grindle {
namespace {

// What the new line does to the one before it. A less important one never cuts in.
SoundConflictStrategy StrategyOf(const SoundEvent& line, const SoundEvent& last) {
    // The new line's record decides: priority 2 after 1 follows its onHigherPriority, while 1
    // after 2 gives DontPlayNew.
    if (line.priority == last.priority) return line.onSamePriority;
    return line.priority > last.priority ? line.onHigherPriority
                                         : SoundConflictStrategy::DontPlayNew;
}

}  // namespace

void VoiceOverComponent::Inject(Container& scope) {
    scope.Get(gameConfig_);
}

bool VoiceOverComponent::PostVoiceEvent(const std::string& voiceLineName) {
    if (SwitchEventName.empty()) return false;
    const SoundEvent* line = gameConfig_->Data().GetSoundEventById(voiceLineName);
    if (!line) {
        return GetEngine().audio.PostSwitch(SwitchEventName, voiceLineName, &Object());
    }
    // With a playChance of 0.25, a draw of 0.1 goes on and one of 0.6 ends here. At 1 or more
    // nothing is drawn.
    if (line->playChance < 1 && GetEngine().chance.Range(0.0f, 1.0f) > line->playChance) {
        return false;
    }
    const bool isSounding = lastEvent_ && IsSounding();
    const auto strategy = lastEvent_ ? StrategyOf(*line, *lastEvent_) : line->onHigherPriority;
    if (!isSounding) {
        // In silence only OnlyAsInterruption holds a line back. One of priority 1 after a finished
        // one of priority 2 gets DontPlayNew, and is played all the same.
        return strategy != SoundConflictStrategy::OnlyAsInterruption && Play(*line, voiceLineName);
    }
    const std::string& replacement = line->interruptionReplacement;
    // The replacement is also said when the line has to wait, not only when it cuts in.
    const std::string& said = replacement.empty() ? voiceLineName : replacement;
    switch (strategy) {
        case SoundConflictStrategy::StopOld:
        case SoundConflictStrategy::OnlyAsInterruption:
            return Play(*line, said);
        case SoundConflictStrategy::QueueNew:
            Queue(*line, said);
            return true;
        default:
            return false;
    }
}

bool VoiceOverComponent::IsSounding() const {
    return GetEngine().audio.IsActive(SwitchEventName, &Object());
}

bool VoiceOverComponent::Play(const SoundEvent& soundEvent, const std::string& voiceLine) {
    if (SwitchEventName.empty()) return false;
    const std::string line = voiceLine;  // the queue may own it
    StopQueue();
    // A refused line leaves the notes on the last one as they were, though the waiting line is
    // gone by now.
    if (!GetEngine().audio.PostSwitch(SwitchEventName, line, &Object())) return false;
    // Only a pointer is kept, so the record has to live until another line is played or Stop is
    // called.
    lastEvent_ = &soundEvent;
    lastLine_ = line;
    return true;
}

void VoiceOverComponent::Queue(const SoundEvent& soundEvent, const std::string& voiceLine) {
    if (SwitchEventName.empty() || !Object().Active()) return;
    StopQueue();
    queued_ = StartRoutine(WaitAndPlay(&soundEvent, voiceLine));
}

// A line that waited is only said if nothing else was said meanwhile.
Routine VoiceOverComponent::WaitAndPlay(const SoundEvent* soundEvent, std::string voiceLine) {
    // Empty when no line has been noted yet; the loop is skipped then and the line is played
    // without waiting.
    const std::string awaited = lastLine_;
    while (!awaited.empty() && IsSounding()) {
        co_await NextFrame{};
        if (lastLine_ != awaited) co_return;
    }
    Play(*soundEvent, voiceLine);
}

void VoiceOverComponent::StopQueue() {
    // The member is emptied before the task is stopped, so a call that comes back here meanwhile
    // finds nothing to stop.
    if (const TaskletPtr task = std::exchange(queued_, nullptr)) task->Stop();
}

void VoiceOverComponent::Stop() {
    StopQueue();
    if (lastLine_.empty()) return;
    GetEngine().audio.Post(
        {.event = SwitchEventName, .action = AudioAction::Stop, .parent = &Object()});
    // The next line is then weighed like a first one, by its onHigherPriority.
    lastEvent_ = nullptr;
    lastLine_.clear();
}

}  // namespace grindle
