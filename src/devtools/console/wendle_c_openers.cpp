#include "devtools/console/wendle_c_openers.h"

#include "devtools/console/wendle_c_toast.h"
#include "devtools/console/wendle_console.h"
#include "devtools/gui/dev_gui.h"
#include "engine/container/container.h"
#include "engine/frame/engine.h"
#include "foundation/logging/wendle_logger.h"
#include "foundation/platform/developer_run.h"

namespace grindle {

void WendleCOpeners::Inject(Container& app) {
    app.Get(engine_, gui_, console_, toast_);
    errors_ = WendleLogger::Instance()->Errors();
    frames_ = Connection(engine_->At(FrameStep::Input), Bind<&WendleCOpeners::Check>(this));
}

void WendleCOpeners::Check() {
    if (corner_.Check(*engine_)) console_->SetVisible(true);
    const bool wantsToggle = console_->Visible() ? gui_->Pressed(Key::Backquote)
                                                 : gui_->PressedAsCommand(Key::Backquote);
    if (IsDeveloperRun() && wantsToggle) console_->SetVisible(!console_->Visible());
    CheckErrors();
}

void WendleCOpeners::CheckErrors() {
    const WendleLogger& logger = *WendleLogger::Instance();
    const int64_t errors = logger.Errors();
    if (std::exchange(errors_, errors) == errors || console_->Visible()) return;
    if (std::exchange(ShowConsoleOnError, false)) {
        console_->SetVisible(true);
    } else if (const auto error = logger.LastError(); error && ShowToastOnError) {
        toast_->Tell(error);
    }
}

}  // namespace grindle
