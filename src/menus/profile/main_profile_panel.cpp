#include "menus/profile/main_profile_panel.h"

#include "app/config/game_config_handle.h"
#include "app/settings/device_settings.h"
#include "config/meta/gear_levels.h"
#include "config/transfer/match.h"
#include "engine/container/container.h"
#include "foundation/platform/app_version.h"
#include "foundation/text/number_text.h"
#include "foundation/text/qz_lang.h"
#include "meta/economy/player_inventory.h"
#include "meta/profile/user_profile.h"
#include "scenekit/objects/sceno_object_utils.h"

namespace grindle {
namespace {

std::string Signed(float number, const char* unit) {
    return (number > 0 ? " +" : " ") + AddCommasToFloat(number, 1) + unit;
}

// What a modifier does: "Health +3%".
std::string DescribeModifier(const ValueModifier& modifier) {
    const ValueModifierTag* tag = modifier.tag();
    std::string line = tag ? tag->name : "";
    const int perMille = modifier.multiply3dp - 1000 + modifier.multiplyOnBase3dp;
    if (perMille != 0) line += Signed(static_cast<float>(perMille) / 10, "%");
    if (modifier.add3dp != 0) line += Signed(static_cast<float>(modifier.add3dp) / 1000, "");
    return line;
}

}  // namespace

void MainProfilePanel::Inject(Container& scope) {
    scope.Get(user_, gameConfig_, device_);
}

void MainProfilePanel::OnStart() {
    if (versionTxt) {
        versionTxt->SetText(std::string(kAppVersion) + " alpha\n" + gameConfig_->Version());
    }
    if (debugBtn) debugBtn->Clicked.Add(Bind<&MainProfilePanel::OnDebugClicked>(this));
    if (music) {
        music->SetOn(device_->MusicEnabled.Get());
        music->changed.Add(Bind<&MainProfilePanel::OnMusicChanged>(this));
    }
    if (sounds) {
        sounds->SetOn(device_->SfxEnabled.Get());
        sounds->changed.Add(Bind<&MainProfilePanel::OnSoundsChanged>(this));
    }
    if (feedback) feedback->Object().SetActive(feedback->CanSendFeedback());
    SetDebugView(false);
}

// The button names the view that it leads to.
void MainProfilePanel::SetDebugView(bool debugMode) const {
    SetActiveIfExists(debugHolder, debugMode);
    SetActiveIfExists(runesHolder, !debugMode);
    if (debugBtn) debugBtn->SetText(QZLang::Tran(debugMode ? "profile-perks" : "profile-stats"));
}

void MainProfilePanel::OnDebugClicked(ButtonSymbol&) {
    SetDebugView(!debugHolder || !debugHolder->ActiveSelf());
    RefreshStats();
}

void MainProfilePanel::OnMusicChanged(bool on) {
    device_->MusicEnabled.Set(on);
}
void MainProfilePanel::OnSoundsChanged(bool on) {
    device_->SfxEnabled.Set(on);
}

void MainProfilePanel::RefreshStats() const {
    if (!statsTxt) return;
    std::string lines;
    for (const auto& chain : user_->Profile.Inventory.ActiveGems()) {
        for (const auto& gem : chain->gems) {
            if (!gem || !gem->template_()) continue;
            for (const auto& modifier : gem->template_()->passiveModifiers) {
                lines += DescribeModifier(*modifier) + "\n";
            }
        }
    }
    statsTxt->SetText(lines.empty() ? QZLang::Tran("profile-no-stats") : lines);
}

}  // namespace grindle
