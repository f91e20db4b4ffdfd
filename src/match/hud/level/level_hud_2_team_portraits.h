#pragma once

#include "engine/ui/canvas/canvas_group.h"
#include "engine/ui/graphics/label.h"
#include "engine/ui/graphics/ui_image.h"
#include "gameui/portraits/entity_portrait_panel.h"
#include "match/hud/level/world_view_play_linked.h"
#include "worldview/overlays/segmented_bar_element.h"

namespace grindle {

class GameAssetLoader;
class WorldPlayer;

// One player of a team: dark while his hero is out. Of opponents nobody can tell.
class HudPortrait : public Component {
  public:
    Label* nameTxt = nullptr;
    UiImage* portrait = nullptr;
    EntityPortraitPanel* heroPanel = nullptr;  // the face of the current or last hero
    SegmentedBarElement* healthBar = nullptr;
    Colour aliveColor;
    Colour deadColor{0.6f, 0.6f, 0.6f};

    void Populate(const WorldPlayer& player);

    void Inject(Container& scope) override;
    void OnLateUpdate() override;

    static constexpr auto Fields() {
        using H = HudPortrait;
        return FieldsOf<&H::nameTxt, &H::portrait, &H::heroPanel, &H::healthBar, &H::aliveColor,
                        &H::deadColor>();
    }

  private:
    void ShowHero();

    WorldScenoHooks* hooks_ = nullptr;
    const WorldPlayer* player_ = nullptr;
    const EntityTemplate* shownHero_ = nullptr;
};

// The players of one team in a row.
class LevelHud2TeamPortraits : public Component {
  public:
    int trackTeam = 0;                        // 0: the user's team; below: his opponents
    SceneObject* potraitPrototype = nullptr;  // a HudPortrait
    SceneObject* potraitsHolder = nullptr;    // none: its own object
    CanvasGroup* nonSpectatorFadeOut = nullptr;

    void Inject(Container& scope) override;
    void OnLateUpdate() override;

    static constexpr auto Fields() {
        using L = LevelHud2TeamPortraits;
        return FieldsOf<&L::trackTeam, &L::potraitPrototype, &L::potraitsHolder,
                        &L::nonSpectatorFadeOut>();
    }

  private:
    int ShownTeam() const;
    void Fill();
    void UpdateFade() const;

    GameWorld* world_ = nullptr;
    GameAssetLoader* assets_ = nullptr;
    std::vector<const WorldPlayer*> players_;
    std::vector<HudPortrait*> portraits_;  // also those that nobody needs now
};

}  // namespace grindle
