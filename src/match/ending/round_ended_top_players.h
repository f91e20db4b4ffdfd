#pragma once

#include "engine/ui/graphics/label.h"
#include "uikit/controls/button_symbol.h"

namespace grindle {

class GameAssetLoader;
class GameConfigHandle;
class GameWorld;
class WorldScenoHooks;

// A line in the list of the best.
class RoundEndedTopPlayersEntry : public Component {
  public:
    Label* nameTxt = nullptr;
    Label* scoreTxt = nullptr;

    void Populate(std::string_view name, std::string_view score, const Colour& colour) const;

    static constexpr auto Fields() {
        return FieldsOf<&RoundEndedTopPlayersEntry::nameTxt,
                        &RoundEndedTopPlayersEntry::scoreTxt>();
    }
};

// Who was best at something, and when asked for, who came next. Only one list of a panel is open.
class RoundEndedTopPlayers : public Component {
  public:
    Label* titleTxt = nullptr;
    Label* nameTxt = nullptr;
    ButtonSymbol* button = nullptr;
    SceneObject* popoutDisplay = nullptr;
    SceneObject* popoutListParent = nullptr;
    RoundEndedTopPlayersEntry* popoutListPrototype = nullptr;
    int templateIndex = 0;  // the number of a list of the level's scoring
    int MaxCount = 3;
    bool AlwaysShowSelf = false;

    void ShowPopout(bool show) const;

    void Inject(Container& scope) override;
    void OnStart() override;

    static constexpr auto Fields() {
        using R = RoundEndedTopPlayers;
        return FieldsOf<&R::titleTxt, &R::nameTxt, &R::button, &R::popoutDisplay,
                        &R::popoutListParent, &R::popoutListPrototype, &R::templateIndex,
                        &R::MaxCount, &R::AlwaysShowSelf>();
    }

  private:
    void FillRows() const;
    void OnClicked(ButtonSymbol&) { ShowPopout(!popoutDisplay->ActiveSelf()); }

    GameWorld* world_ = nullptr;
    GameConfigHandle* gameConfig_ = nullptr;
    WorldScenoHooks* hooks_ = nullptr;
    GameAssetLoader* assets_ = nullptr;
};

}  // namespace grindle
