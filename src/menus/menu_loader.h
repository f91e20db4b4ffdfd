#pragma once

#include <memory>

#include "engine/objects/component.h"

namespace grindle {

class MenuYard;
class Scopes;
class SceneLoad;

// The main menu as a scene of the program, with services of its own. All of it ends with the scene.
class MenuScene : public Component {
  public:
    void OnEnable() override;
    void OnDestroy() override;

  private:
    friend class MenuLoader;
    MenuYard* MakeYard(Container& scope);
    void ShowMenu();

    Scopes* scopes_ = nullptr;
    Container* scope_ = nullptr;
};

class MenuLoader {
  public:
    void Inject(Container& app);
    void OnInjected();

    // Loads the menu when the frame ends, in place of the scene that is shown.
    std::shared_ptr<const SceneLoad> Load();

  private:
    Engine* engine_ = nullptr;
    Scopes* scopes_ = nullptr;
};

}  // namespace grindle
