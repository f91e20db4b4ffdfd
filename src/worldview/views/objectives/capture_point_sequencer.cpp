/*
 * Turns one signed number, read anew on each update, into the look of a prop: fill, base colour,
 * beams, light and marker. OnUpdate compares seqValue with the value it saw last and starts a
 * capture, a neutralisation or a fade of the base. These, like switching on and off, are routines
 * made by Run, which feeds a step function a share from 0 to 1. SetEnabledStateImmediate skips the
 * routines and paints the present state, so seqValue and the team colours have to be set before it
 * is called.
 */
#include "worldview/views/objectives/capture_point_sequencer.h"

#include <algorithm>
#include <cmath>

#include "engine/frame/engine.h"
#include "worldview/views/objectives/pulse.h"

namespace grindle {
namespace {

constexpr double kSwitchOnSeconds = 1.5;
constexpr double kSwitchOffSeconds = 1;
constexpr double kFadeSeconds = 1;
constexpr double kCaptureSeconds = 0.6;

int SideOf(float value) {
    return (value > 0) - (value < 0);
}

void Scale(SceneObject* part, glm::vec3 scale) {
    if (part) part->transform.SetLocalScale(scale);
}

// The field is emptied before the routine is stopped; with nothing running this does nothing.
void Stop(TaskletPtr& routine) {
    if (const TaskletPtr running = std::exchange(routine, nullptr)) running->Stop();
}

}  // namespace

// The light's intensity and the base's colour are read first, because SetEnabledStateImmediate
// overwrites both: it dims the light to 0 and repaints the base.
void CapturePointSequencer::OnWake() {
    if (thisLight) lightIntensity = thisLight->intensity;
    if (const Material* base = Base()) neutral_ = base->colour;
    SetTextString(textString);
    SetEnabledStateImmediate(false, 0);
}

void CapturePointSequencer::SetTextString(const std::string& text) {
    if (textMesh) textMesh->SetText(text);
}

// Points each part at the first one's material, so one write recolours the whole base. Gives null
// when there are no parts.
Material* CapturePointSequencer::Base() const {
    if (controlledMat.empty()) return nullptr;
    Material& base = controlledMat[0]->OwnMaterial();
    for (MeshDrawable* part : controlledMat) part->material = controlledMat[0]->material;
    return &base;
}

void CapturePointSequencer::UpdateTimeFill(float value) const {
    if (Material* base = Base()) base->timeFill = std::clamp(value, 0.0f, 1.0f);
}

void CapturePointSequencer::ShowMarker(float size) const {
    Scale(teamCaptured, {size, 1, size});
}

// --- On and off

void CapturePointSequencer::SetEnabledStateImmediate(bool enabled, int ownedByTeam) {
    StopRoutines();
    switching_ = fading_ = nullptr;
    // Teams become signs: 1 gives -1, 2 gives 1, and a disabled or unowned zone gives 0.
    ownedBy_ = !enabled || ownedByTeam < 1 ? 0 : ownedByTeam == 1 ? -1 : 1;
    // The next OnUpdate then finds no change and animates nothing.
    seqValueLast_ = seqValue;
    const Colour colour = ColourOf(SideOf(seqValue));
    if (Material* base = Base()) {
        base->colour = colour;
        base->captured = ownedBy_ == 0 ? 0 : 1;
    }
    if (beamMat) beamMat->SetColour(ColourOf(ownedBy_));
    if (thisLight) thisLight->colour = ColourOf(ownedBy_);
    UpdateTimeFill(std::abs(seqValue));
    ShowOn(enabled ? 1 : 0);
    ShowMarker(ownedBy_ == 0 ? 0 : 1);
}

void CapturePointSequencer::SetEnabledState(bool enabled) {
    // An earlier switch has to end first, or both would write the same light, beams and text each
    // frame.
    Stop(switching_);
    switching_ =
        StartRoutine(enabled ? Run(kSwitchOnSeconds, [this](float part) { ShowOn(part); })
                             : Run(kSwitchOffSeconds, [this](float part) { ShowOn(1 - part); }));
}

void CapturePointSequencer::ShowOn(float part) const {
    if (Material* base = Base()) base->on = part;
    if (textMesh) textMesh->SetColour(Lerp(centreGraphicColor[0], centreGraphicColor[1], part));
    Scale(beams, {1, EaseInOut(part), 1});
    if (thisLight) thisLight->intensity = lightIntensity * part;
}

// The first step is 0 and the last exactly 1, even if a frame overshoots: 0.6 seconds at 0.25 a
// frame gives 0, 0.42, 0.83 and 1.
Routine CapturePointSequencer::Run(double seconds, Step step) {
    for (double passed = 0;; passed += GetEngine().time.delta) {
        step(static_cast<float>(std::min(1.0, passed / seconds)));
        if (passed >= seconds) co_return;
        co_await NextFrame{};
    }
}

// --- Taken and lost

void CapturePointSequencer::OnUpdate() {
    if (seqValue == seqValueLast_) return;
    const int before = SideOf(std::exchange(seqValueLast_, seqValue));
    const int side = SideOf(seqValue);
    UpdateTimeFill(std::abs(seqValue));
    // Only a full value captures. With team 2 as owner, 1 to 0.5 just lowers the fill, 0.5 to 0
    // neutralises, and a later -1 captures for team 1. A return from 0.5 to 1 does nothing, as the
    // owner is the same.
    if (std::abs(seqValue) == 1) {
        if (ownedBy_ != side) Capture(side);
        return;
    }
    if (ownedBy_ != 0 && side != before) Neutralise();
    if (ownedBy_ == 0) FadeBase(ColourOf(side));
}

void CapturePointSequencer::FadeBase(const Colour& colour) {
    Material* base = Base();
    // While nobody owns the zone this is called at each change of the value; without the check for
    // a running fade to the same colour, it would start over every time.
    if (!base || base->colour == colour || (fading_ && fadesTo_ == colour)) return;
    Stop(fading_);
    fadesTo_ = colour;
    const Colour from = base->colour;
    fading_ = StartRoutine(Run(kFadeSeconds, [this, from, colour](float part) {
        Base()->colour = Lerp(from, colour, part);
        if (part == 1) fading_ = nullptr;
    }));
}

void CapturePointSequencer::Capture(int side) {
    // Set at once, not at the end of the animation, so that further updates don't start the
    // capture again.
    ownedBy_ = side;
    // The fade writes the base's colour too and would fight with the capture.
    Stop(fading_);
    const Colour colour = ColourOf(side);
    // The blends start from what is seen now, which may be halfway through a fade.
    const Colour base = Base() ? Base()->colour : colour;
    const Colour beam = beamMat ? beamMat->OwnMaterial().colour : colour;
    const Colour light = thisLight ? thisLight->colour : colour;
    StartRoutine(Run(kCaptureSeconds, [=, this](float part) {
        if (Material* material = Base()) {
            material->captured = part;
            material->colour = Lerp(base, colour, part);
        }
        if (beamMat) beamMat->SetColour(Lerp(beam, colour, part));
        if (thisLight) thisLight->colour = Lerp(light, colour, part);
        Scale(beams, {1, EaseInOut(Pulse(part)) + 1, 1});
        ShowMarker(EaseInOut(part));
    }));
}

// Leaves the base's colour alone: OnUpdate calls FadeBase right after it, since the owner is now
// 0.
void CapturePointSequencer::Neutralise() {
    ownedBy_ = 0;
    const Colour beam = beamMat ? beamMat->OwnMaterial().colour : neutral_;
    const Colour light = thisLight ? thisLight->colour : neutral_;
    StartRoutine(Run(kCaptureSeconds, [=, this](float part) {
        if (Material* material = Base()) material->captured = 1 - part;
        if (beamMat) beamMat->SetColour(Lerp(beam, neutral_, part));
        if (thisLight) thisLight->colour = Lerp(light, neutral_, part);
        Scale(beams, {1, Pulse(part) + 1, 1});
        ShowMarker(1 - part);
    }));
}

}  // namespace grindle
