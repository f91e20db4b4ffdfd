#pragma once

#include <memory>
#include <string>

#include "devtools/checks/test_run.h"
#include "engine/objects/component.h"

namespace grindle {

class QZUITransitionLock;
class RootUI;

// Lets a build test itself in place of a game: covers the screen, runs all tests, sends what came
// of them, shows it, and ends the program.
class DeviceFarmTestRunner : public Component {
  public:
    // Starts the tests of an address, or the "local" ones. A runner that the login starts survives
    // the scenes; one from the developer menu ends with the scene.
    static void Start(Container& app, const std::string& api, bool lasts);

    void Inject(Container& app) override;

  private:
    void StartTest();
    Routine TestTask();
    void OfferRetry();

    std::string api_;
    RootUI* ui_ = nullptr;
    std::unique_ptr<TestRun> run_;
    std::shared_ptr<QZUITransitionLock> transition_;
};

}  // namespace grindle
