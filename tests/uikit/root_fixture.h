/*
 * Gives tests an engine with a root UI on a fixed screen and a way to let time pass in equal
 * frames, so that sizes and times can be worked out by hand.
 */
#pragma once

#include <gtest/gtest.h>

#include "engine/frame/engine.h"
#include "engine/ui/canvas/canvas.h"
#include "engine/ui/events/event_system.h"
#include "uikit/dialogs/qz_ui_dialogs.h"
#include "uikit/root/qz_root_ui.h"
#include "uikit/transitions/qz_ui_transitions.h"

namespace grindle {

// An engine with nothing but a root UI, 1000 by 500 units large.
class RootUiTest : public testing::Test {
  protected:
    RootUiTest() {
        engine.stage.screen.size = {1000, 500};
        top.Add<UiRect>();
        top.Add<Canvas>();
        top.Add<EventSystem>();
        root = &top.Add<QZRootUI>();
    }
    void Run(double seconds) {
        constexpr double kFrame = 0.05;
        // The 0.001 absorbs rounding in the sum of the steps, which could otherwise add a frame:
        // Run(0.4) is 8 frames.
        for (double passed = 0; passed < seconds - 0.001; passed += kFrame) {
            engine.RunFrame(kFrame);
        }
    }

    Engine engine;
    SceneObject& top = engine.Create("RootUI");
    QZRootUI* root = nullptr;
};

}  // namespace grindle
