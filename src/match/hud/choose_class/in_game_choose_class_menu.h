#pragma once

#include <functional>

#include "config/transfer/match.h"
#include "engine/objects/fields.h"

namespace grindle {

class ButtonSymbol;
class GameAssetLoader;
class GameWorld;

// The heroes that the user has, to choose the next one from: by a click, or by their numbers.
class InGameChooseClassMenu : public Component {
  public:
    SceneObject* list = nullptr;
    SceneObject* card = nullptr;  // of a hero; copied for each

    // Told whether the match accepts the hero: then the menu closes, else another can be chosen.
    using Response = std::function<void(bool)>;
    using Callback = std::function<void(const CharacterTO& hero, Response response)>;
    void StartChooseSequence(const List<Box<CharacterTO>>& heroes, Callback callback);

    void Inject(Container& scope) override;
    void OnUpdate() override;
    void OnDestroy() override;

    static constexpr auto Fields() {
        return FieldsOf<&InGameChooseClassMenu::list, &InGameChooseClassMenu::card>();
    }

  private:
    void OnClicked(ButtonSymbol& button);
    void Choose(const CharacterTO& hero);

    GameAssetLoader* assets_ = nullptr;
    GameWorld* world_ = nullptr;
    std::vector<const CharacterTO*> heroes_;
    Callback callback_;
    bool waiting_ = false;  // for the answer
};

}  // namespace grindle
