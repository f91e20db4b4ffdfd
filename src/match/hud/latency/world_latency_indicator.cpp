/*
 * Follows the latency of the match from two sources: reports that come in, and the time since the
 * last frame ended. OnUpdate merges both into one number in milliseconds, then passes it on to the
 * display, the warning and the cover in turn. The display looks at it once a second, while warning
 * and cover check it on each update. Recordings switch the whole indicator off, and updates stop
 * once the match has ended.
 */
#include "match/hud/latency/world_latency_indicator.h"

#include <algorithm>
#include <cmath>
#include <utility>

#include "engine/container/container.h"
#include "engine/frame/engine.h"
#include "foundation/text/char_array.h"
#include "foundation/text/qz_lang.h"
#include "gameui/root/root_ui.h"
#include "match/runtime/level_runner.h"
#include "net/match/contract/multiplayer_matchmaking.h"
#include "scenekit/objects/sceno_object_utils.h"
#include "simulation/core/world.h"
#include "simulation/core/world_setup.h"
#include "simulation/io/world_io.h"
#include "simulation/players/world_players.h"

namespace grindle {
namespace {

constexpr double kDisplayedEvery = 1;  // seconds
// Milliseconds that the way through the match itself takes, whatever the connection.
constexpr float kDeducted = 132;
constexpr float kGoodBelow = 150;
constexpr float kOkBelow = 350;
constexpr float kWarnedAbove = 600;
constexpr float kCoveredAbove = 5000;

}  // namespace

void WorldLatencyIndicator::Inject(Container& scope) {
    MatchPanel::Inject(scope);
    scope_ = &scope;
    scope.Get(multiplayer_, ui_);
}

void WorldLatencyIndicator::OnInjected() {
    SetActiveIfExists(warningHolder, false);
    if (world_->Setup.HasRecording()) return Object().SetActive(false);
    const IInputSyncWriter* writer = multiplayer_->FrameSync();
    if (writer && writer->OfflineMode())
        SetChildrenActive(Object(), false);  // there is no way to measure the latency
    // The gap is counted from now; from 0 it would span all the time the engine has run and look
    // like a lost connection.
    lastFrameEnd_ = GetEngine().time.real;
    frameEnded_ =
        Connection(world_->IO->FrameEnded, Bind<&WorldLatencyIndicator::OnFrameEndReceived>(this));
    latencyReport_ =
        Connection(world_->IO->LatencyReport, Bind<&WorldLatencyIndicator::OnLatencyReport>(this));
}

// The worst latency counts between two looks at the number.
void WorldLatencyIndicator::OnLatencyReport(std::chrono::steady_clock::duration timeTaken) {
    const float ms = std::chrono::duration<float, std::milli>(timeTaken).count();
    // The first report after a look at the number replaces it, later ones can just raise it: 200,
    // 340 and 180 give 340, and after the next display a report of 90 gives 90.
    latencyMs_ = std::exchange(newLatencyReceived_, true) ? std::max(latencyMs_, ms) : ms;
}

void WorldLatencyIndicator::OnFrameEndReceived() {
    lastFrameEnd_ = GetEngine().time.real;
}

void WorldLatencyIndicator::OnDestroy() {
    frameEnded_.Disconnect();
    latencyReport_.Disconnect();
}

void WorldLatencyIndicator::OnUpdate() {
    constexpr double kUsualGap = 1;
    if (world_->Setup.HasRecording() || world_->HasEnded()) return;
    const IInputSyncWriter* writer = multiplayer_->FrameSync();
    if (writer && writer->Paused()) OnFrameEndReceived();  // the user's own gap in the frames
    const double gap = GetEngine().time.real - lastFrameEnd_;
    if (gap > kUsualGap) {
        // Silence counts as latency beyond its first second: a gap of 1.5 seconds gives at least
        // 500 ms, and one of more than 6 seconds passes the limit for the cover.
        latencyMs_ = std::max(latencyMs_, static_cast<float>((gap - kUsualGap) * 1000));
    } else if (world_->Players->UserTeam() == 0) {
        // Any number below 0 is drawn in the good colour and as the least value, 5.
        latencyMs_ = -1;  // he sends nothing yet that would come back and say how it is now
    }
    // The sum starts at 1 in the header, so the first update displays at once.
    sinceDisplayed_ += GetEngine().time.realDelta;
    if (sinceDisplayed_ >= kDisplayedEvery) UpdateDisplay();
    UpdateWarning();
    UpdateCover();
}

void WorldLatencyIndicator::UpdateDisplay() {
    constexpr float kLeast = 5;
    constexpr float kMost = 5000;
    const Colour& colour = latencyMs_ < kGoodBelow ? goodColor
                           : latencyMs_ < kOkBelow ? okColor
                                                   : badColor;
    if (msTxt) {
        // A latency of 200 is shown as 68, one of 100 as 5 and one of 5200 as 5000. The colours go
        // by the number before the deduction.
        const float shown = std::max(kLeast, std::min(latencyMs_ - kDeducted, kMost));
        msTxt->SetText(CharArray::CleanShared().WriteRaw(shown, 0).View());
        msTxt->SetColour(colour);
    }
    if (imageToColor) imageToColor->SetColour(colour);
    // From here on the next report starts a new maximum.
    newLatencyReceived_ = false;
    sinceDisplayed_ = 0;
}

// A latency that stays high warns again and again, so the warning stays, too.
void WorldLatencyIndicator::UpdateWarning() {
    constexpr double kPatience = 1;
    constexpr double kShown = 3;
    const double now = GetEngine().time.real;
    // One update at or below the limit sets the time back to 0, so short peaks do not add up to a
    // warning.
    highFor_ = latencyMs_ > kWarnedAbove ? highFor_ + GetEngine().time.realDelta : 0;
    if (highFor_ > kPatience) {
        warnedAt_ = now;
        // Counting starts again at once. While the latency stays high, the warning is renewed
        // after little more than a second, well within the 3 seconds that it is shown.
        highFor_ = 0;
    }
    SetActiveIfExists(warningHolder, warnedAt_ >= 0 && now - warnedAt_ < kShown);
}

void WorldLatencyIndicator::UpdateCover() {
    const IInputSyncWriter* writer = multiplayer_->FrameSync();
    // Without a connected writer there is no cover, however high the number is.
    if (latencyMs_ <= kCoveredAbove || !writer || !writer->Connected()) {
        // Letting go of the handle is what takes the cover away.
        cover_ = nullptr;
    } else if (!cover_) {
        // The handle is kept, so the cover and its text are asked for once and not on each update.
        cover_ = scope_->Get<LevelRunner>().CoverWait();
        ui_->Transitions().SetText(QZLang::Tran("hud-connecting"), 0);
    }
}

}  // namespace grindle
