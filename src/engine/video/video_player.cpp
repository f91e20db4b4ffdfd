/*
 * Plays a clip by choosing the picture that belongs to the current time. OnUpdate takes that time
 * from the sound's position in the mixer, or adds up real time when there is none, and decodes
 * until a picture lasts beyond it.
 */
#include "engine/video/video_player.h"

#include "engine/frame/engine.h"
#include "foundation/core/errors.h"
#include "foundation/logging/logger.h"

namespace grindle {

void VideoPlayer::OnCreate() {
    if (!screen) screen = Object().Get<UiImage>();
}

bool VideoPlayer::Play(std::shared_ptr<const VideoClip> clip) {
    Stop();
    try {
        pictures_.emplace(clip);
    } catch (const Error& error) {
        Logger::WarnCh("video", error);
        return false;
    }
    position_ = 0;
    texture_ = std::make_shared<Texture>(Image(1, 1));
    if (screen) screen->SetSprite(std::make_shared<Sprite>(Sprite{texture_}));
    Show();
    voice_ = GetEngine().audio.Play(clip->DecodeSound(), "Sfx");
    return true;
}

void VideoPlayer::Stop() {
    pictures_.reset();
    GetEngine().audio.mixer.Stop(voice_);
}

void VideoPlayer::OnUpdate() {
    if (!pictures_) return;
    position_ += GetEngine().time.realDelta;
    // A frame may be late, the sound never is.
    position_ = GetEngine().audio.mixer.Position(voice_).value_or(position_);
    bool isNew = false;
    // A late frame may pass several pictures here, but only the last is converted and shown.
    while (pictures_->ShownUntil() <= position_) {
        if (!pictures_->Next()) return Stop();
        isNew = true;
    }
    if (isNew) Show();
}

void VideoPlayer::Show() {
    // picture_ holds what SetPixels returned last, which Read writes over when its size fits.
    pictures_->Read(picture_);
    picture_ = texture_->SetPixels(std::move(picture_));
}

}  // namespace grindle
