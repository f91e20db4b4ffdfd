#pragma once

#include <functional>
#include <glm/vec4.hpp>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "app/scopes/scopes.h"
#include "app/settings/setting.h"
#include "engine/render/picture/texture.h"
#include "foundation/core/function_name.h"
#include "foundation/logging/logger.h"
#include "foundation/threads/thread.h"

namespace grindle {

class Device;
class DeviceSettings;
class GameWorld;
class LevelScene;
class UserProfile;
class WendleConsole;
struct DevHost;

// What developers reach through the menu of the console. Each entry works wherever the program is;
// where it finds nothing to work on, it says so in the log.
class DebugConsoleMenus : public Live {
  public:
    void Inject(Container& app);

    // For tests: WorldCheats::ExecuteCheat in the match that is shown.
    void ExecuteCheat(uint32_t cheat);
    // Ends the match; one that has ended is played again.
    void EndRound();
    void SkipTutorial();

  private:
    void RegisterMenus();
    void RegisterDevMenus();
    void RegisterUiMenus();
    void RegisterTestMenus();
    void RegisterGfxMenus();
    void RegisterMatchMenus();
    void RegisterToolMenus();
    void RegisterVideoAdMenus();

    void Add(const char* path, std::function<void()> action);
    void AddSwitch(const char* path, const char* name, Setting<bool>& setting);
    void Hide() const;
    void Restart() const;

    // A service of the match, of the session or of the app, as it is now.
    template <class T>
    T* Find() {
        Container* scope = scopes_->HasScene()     ? scopes_->Scene().get()
                           : scopes_->HasSession() ? scopes_->Session().get()
                                                   : app_;
        T* found = scope->Find<T>();
        if (!found) Logger::Warn("There is no", TypeName<T>(), "now.");
        return found;
    }
    // The player; null before the login.
    UserProfile* FindUser();
    LevelScene* FindMatch() const;

    void WipeProfile();
    void TellNetInfo();
    void ToggleUi() const;
    void PrintHierarchy() const;
    void ToggleSoundLog();
    void ApplySafeRegion(const std::optional<glm::vec4>& insets) const;
    static void ForceCrash(int waitMs);
    void AddJunk16MbMem();
    void SetFrameRate(int rate) const;
    void TestDeviceFarm(const std::string& api) const;
    void Spectate();
    void LoadReplay();
    void LeaveToMenu();
    void ShowGacha();
    void ToggleLevelShapes() const;
    Routine TestCodePerformance() const;

    Container* app_ = nullptr;
    Engine* engine_ = nullptr;
    Scopes* scopes_ = nullptr;
    DeviceSettings* device_ = nullptr;
    WendleConsole* console_ = nullptr;
    const DevHost* host_ = nullptr;
    int soundLogLevel_ = 0;
    std::vector<std::unique_ptr<Texture>> junkMemReferences_;
    Thread crashing_;
};

}  // namespace grindle
