#pragma once

#include "engine/ui/controls/toggle.h"
#include "engine/ui/graphics/label.h"
#include "gameui/feedback/feedback.h"
#include "uikit/controls/button_symbol.h"

namespace grindle {

class DeviceSettings;
class GameConfigHandle;
class UserProfile;

// What belongs to the player beside his name and picture: his perks, or what his runes add up to;
// what he wants to hear; and a way to write to the makers.
class MainProfilePanel : public Component {
  public:
    Label* versionTxt = nullptr;
    Label* statsTxt = nullptr;
    SceneObject* debugHolder = nullptr;  // the stats
    SceneObject* runesHolder = nullptr;  // the perks
    ButtonSymbol* debugBtn = nullptr;    // leads to the other one of both
    Toggle* music = nullptr;
    Toggle* sounds = nullptr;
    grindle::Feedback* feedback = nullptr;

    void SetDebugView(bool debugMode) const;

    void Inject(Container& scope) override;
    void OnStart() override;
    void OnEnable() override { RefreshStats(); }

    static constexpr auto Fields() {
        using P = MainProfilePanel;
        return FieldsOf<&P::versionTxt, &P::statsTxt, &P::debugHolder, &P::runesHolder,
                        &P::debugBtn, &P::music, &P::sounds, &P::feedback>();
    }

  private:
    void OnDebugClicked(ButtonSymbol&);
    void OnMusicChanged(bool on);
    void OnSoundsChanged(bool on);
    void RefreshStats() const;

    UserProfile* user_ = nullptr;
    GameConfigHandle* gameConfig_ = nullptr;
    DeviceSettings* device_ = nullptr;
};

}  // namespace grindle
