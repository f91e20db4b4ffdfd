/*
 * Turns posted events into voices of the mixer and keeps those in step with the objects they were
 * posted on. A post goes through Do, which finds the event in the book and hands it to Play, Stop
 * or SwitchTo; then the observer gets the post with its outcome. Voices and switches are matched
 * by event, object and whether that object still lives. Stopping only tells the mixer: the entry
 * in voices_ stays until Update, which has to run once a frame, finds that it no longer plays.
 */
#include "engine/audio/audio.h"

#include <algorithm>
#include <cmath>
#include <glm/geometric.hpp>

#include "engine/objects/scene_object.h"
#include "foundation/logging/logger.h"

namespace grindle {

namespace {

constexpr float kCrossFade = 0.6f;
constexpr float kFullWithin = 0.2f;  // of a sound's reach
constexpr float kSideways = 0.7f;    // how much the far ear misses

}  // namespace

bool Audio::Post(const AudioPost& post) {
    AudioPost done = post;
    done.done = Do(post);
    if (observer) observer(done);
    return done.done;
}

bool Audio::PostSwitch(std::string_view event, std::string_view item, const SceneObject* parent) {
    // A refused switch starts nothing. For a running event the switch has already brought in the
    // new item, so the second post is only for one that is silent.
    if (!Post({event, AudioAction::SetSwitch, item, 0, parent})) return false;
    return IsActive(event, parent) || Post(event, parent);
}

bool Audio::Do(const AudioPost& post) {
    const SoundBook::Event* event = book_.Find(post.event);
    if (!event) {
        ReportUnknown(post.event);
        return false;
    }
    switch (post.action) {
        case AudioAction::Play:
            return Play(*event, post, 0);
        case AudioAction::Stop:
            return Stop(post, 0);
        case AudioAction::FadeOut:
            return Stop(post, post.value);
        case AudioAction::SetSwitch:
            return SwitchTo(*event, post);
        default:
            return true;
    }
}

// An unknown event is reported once; where there are no sounds at all, none is missing.
void Audio::ReportUnknown(std::string_view event) {
    if (event.empty() || book_.Events().empty()) return;
    if (unknown_.emplace(event).second) Logger::WarnCh("audio", "Unknown sound:", event);
}

bool Audio::Play(const SoundBook::Event& event, const AudioPost& post, float fadeSeconds) {
    const auto chosen = FindSwitch(post);
    const SoundBook::Item* item = event.Find(chosen == switches_.end() ? "" : chosen->item);
    // Checked before Made, so that a group that is off costs no rendering.
    if (!item || disabled_.contains(event.group)) return false;
    const std::shared_ptr<const Sound> sound = item->Made();
    // A sound that repeats plays once on an object; a second one would only be louder.
    if (sound->loops && IsActive(post.event, post.parent)) return true;
    // The voice is stored before it has an id, because Follow must set its position and GainOf
    // read it before the mixer can start at the right gain.
    Voice& voice = voices_.emplace_back(PlaceOf(post), 0, event.group, event.reach, sound->loops);
    Follow(voice);
    voice.id = mixer.Play(sound, GainOf(voice), fadeSeconds);
    return true;
}

int Audio::Play(std::shared_ptr<const Sound> sound, std::string_view group) {
    if (!sound || disabled_.contains(group)) return 0;
    // With no object and no reach, GainOf gives the plain volume of the group on both sides.
    Voice& voice = voices_.emplace_back(Place{}, 0, std::string(group), 0.0f, false);
    voice.id = mixer.Play(std::move(sound), GainOf(voice));
    return voice.id;
}

bool Audio::SwitchTo(const SoundBook::Event& event, const AudioPost& post) {
    if (!event.Find(post.item)) return false;
    const auto known = FindSwitch(post);
    if (known == switches_.end()) {
        switches_.push_back({PlaceOf(post), std::string(post.item)});
    } else if (std::exchange(known->item, post.item) == post.item) {
        // The exchange has stored the new item and given back the old one. Where they are equal,
        // the sound runs on instead of starting over.
        return true;
    }
    // A silent event only remembers its item, for the next Play.
    if (!IsActive(post.event, post.parent)) return true;
    // Stop has to come first. The old voice then no longer counts as playing, so Play does not
    // take a loop for already running; the other way round, Stop would end the new voice as well.
    Stop(post, kCrossFade);
    return Play(event, post, kCrossFade);
}

std::vector<Audio::Switch>::iterator Audio::FindSwitch(const AudioPost& post) {
    return std::find_if(switches_.begin(), switches_.end(),
                        [&](const Switch& s) { return s.Is(post.event, post.parent); });
}

bool Audio::Stop(const AudioPost& post, float fadeSeconds) {
    for (const Voice& voice : voices_) {
        if (voice.Is(post.event, post.parent)) mixer.Stop(voice.id, fadeSeconds);
    }
    return true;
}

void Audio::StopLoops(const SceneObject& parent) {
    for (const Voice& voice : voices_) {
        if (voice.loops && voice.parent == &parent) mixer.Stop(voice.id);
    }
}

// A voice that is fading out does not count, as the mixer calls it not playing from the moment it
// is stopped.
bool Audio::IsActive(std::string_view event, const SceneObject* parent) const {
    return std::any_of(voices_.begin(), voices_.end(), [&](const Voice& voice) {
        return voice.Is(event, parent) && mixer.IsPlaying(voice.id);
    });
}

void Audio::SetVolume(std::string_view group, float volume) {
    // Stored first, since GainOf reads it back through Volume.
    volumes_.insert_or_assign(std::string(group), volume);
    for (const Voice& voice : voices_) {
        if (voice.group == group) mixer.SetGain(voice.id, GainOf(voice));
    }
}

float Audio::Volume(std::string_view group) const {
    const auto found = volumes_.find(group);
    return found == volumes_.end() ? 1 : found->second;
}

void Audio::SetEnabled(std::string_view group, bool enabled) {
    if (enabled) {
        disabled_.erase(std::string(group));
    } else {
        disabled_.emplace(group);
    }
}

void Audio::Follow(Voice& voice) {
    // Once the object is gone its pointer is not touched, and the voice keeps the last position
    // while it finishes.
    if (voice.parent && voice.life.Alive()) voice.position = voice.parent->transform.Position();
}

// Sounds are full nearby, then ever quieter up to their reach, and louder on their own side.
Gain Audio::GainOf(const Voice& voice) const {
    const float volume = Volume(voice.group);
    const SceneObject* ear = listener.Get();
    if (!ear || !voice.parent || voice.reach <= 0) return {volume, volume};

    const glm::vec3 way = voice.position - ear->transform.Position();
    const float distance = glm::length(way);
    const float full = voice.reach * kFullWithin;
    // With a reach of 24 the sound is full up to 4.8. At a distance of 14.4, faded is 9.6 / 19.2 =
    // 0.5, and squaring what is left gives a quarter of the volume.
    const float faded = std::clamp((distance - full) / (voice.reach - full), 0.f, 1.f);
    const float heard = volume * (1 - faded) * (1 - faded);
    // Dividing by no less than the full range avoids a division by zero on top of the listener and
    // lets the sides even out close by. At side 1 the left ear gets 0.3 of what the right one
    // hears.
    const float side = glm::dot(way, ear->transform.Right()) / std::max(distance, full);
    return {heard * (1 - kSideways * std::max(side, 0.f)),
            heard * (1 - kSideways * std::max(-side, 0.f))};
}

void Audio::Update(double seconds) {
    // Without a device nobody calls Mix, so time is passed here, before the checks below ask what
    // has ended.
    if (!heard) mixer.Skip(seconds);
    std::erase_if(switches_, [](const Switch& s) { return !s.life.Alive(); });
    std::erase_if(voices_, [&](const Voice& voice) {
        // A loop whose object is gone is stopped within the test itself, so the next line already
        // finds it not playing and drops it in the same pass.
        if (voice.loops && !voice.life.Alive()) mixer.Stop(voice.id);
        return !mixer.IsPlaying(voice.id);
    });
    if (!listener.Get()) return;
    for (Voice& voice : voices_) {
        if (voice.reach <= 0) continue;
        Follow(voice);
        mixer.SetGain(voice.id, GainOf(voice));
    }
}

Audio::Place Audio::PlaceOf(const AudioPost& post) {
    // The name is copied because the post only views it. The life flag is taken now, while the
    // object exists, and later tells whether the pointer may still be used.
    return {std::string(post.event), post.parent, post.parent ? post.parent->Life() : LifeFlag()};
}

}  // namespace grindle
