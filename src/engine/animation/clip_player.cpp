/*
 * Plays one clip at a time on a skeleton. Play chooses the clip and rewinds, and while it plays,
 * each animation step adds the frame's time and shows the pose through Sample. The current clip
 * points into the controller held beside it, so SetClips replaces both together.
 */
#include "engine/animation/clip_player.h"

#include <algorithm>

#include "engine/frame/engine.h"

namespace grindle {

void ClipPlayer::SetClips(std::shared_ptr<const AnimatorController> clips) {
    Stop();
    clips_ = std::move(clips);
    clip_ = clips_ && !clips_->clips.empty() ? &clips_->clips.front() : nullptr;
    skeleton_ = clips_ ? Skeleton(Object(), clips_->bones) : Skeleton();
}

const AnimationClip* ClipPlayer::Clip(std::string_view name) const {
    return name.empty() || !clips_ ? clip_ : clips_->FindClip(name);
}

bool ClipPlayer::Play(std::string_view name) {
    const AnimationClip* clip = Clip(name);
    if (!clip) return false;
    clip_ = clip;
    time_ = 0;
    playing_ = true;
    return true;
}

void ClipPlayer::Sample(const AnimationClip& clip, float seconds) {
    // Every bone starts at rest, so those that this clip does not name keep nothing of an earlier
    // one.
    pose_.assign(clips_->bones.size(), {});
    clip.Apply(seconds, pose_);
    skeleton_.Show(pose_);
}

void ClipPlayer::OnCreate() {
    if (clips) SetClips(clips);
}

void ClipPlayer::OnEnable() {
    GetEngine().At(FrameStep::Animation).Add(Bind<&ClipPlayer::Animate>(this));
}

void ClipPlayer::OnDisable() {
    GetEngine().At(FrameStep::Animation).Remove(Bind<&ClipPlayer::Animate>(this));
}

void ClipPlayer::Animate() {
    if (!playing_) return;
    time_ += GetEngine().time.delta;
    Sample(*clip_, time_);
    // Checked after showing, so a clip that has run past its length still leaves its end pose.
    if (!clip_->loops && time_ >= clip_->length) Stop();
}

}  // namespace grindle
