#pragma once

#include <exception>
#include <string>

#include "foundation/core/live.h"

namespace grindle {

class Container;
class Engine;
class ErrorHandling;
class ScreenChangedSignal;

// Failures that nobody has handled, in hooks, routines and frames as on other threads, are told to
// the player. Whoever catches an exception and goes on only logs it. A developer, who may want to
// go on with what he has broken, is only interrupted by the first.
class AppExceptionsCatcher : public Live {
  public:
    ~AppExceptionsCatcher() override;
    void Inject(Container& app);
    void OnInjected();

  private:
    void Catch(const std::string& where, const std::exception_ptr& exception);
    void EndWithoutPicture(const std::string& text);

    Engine* engine_ = nullptr;
    Weak<ErrorHandling> errors_;
    ScreenChangedSignal* screenChanged_ = nullptr;
    bool hasThrown_ = false;
};

}  // namespace grindle
