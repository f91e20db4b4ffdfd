#include "tour/tour_stage.h"

#include <cmath>

#include "engine/render/stage/camera.h"
#include "gameui/dialogs/error_dialog.h"

namespace grindle {

TourStage::TourStage(glm::ivec2 size) {
    engine.stage.screen.size = size;
    engine.Create("camera").Add<Camera>().background = Colour::Hex(0x39406B);
}

SceneObject& TourStage::Show(std::string_view prototype, SceneObject* parent) {
    const SceneObject* found = program.prototypes.Find(prototype);
    if (!found) throw Error("There is no prototype " + std::string(prototype) + ".");
    if (!parent) parent = &Ui().GameUi().HudLayer();
    return engine.Instantiate(*found, parent, &Session());
}

void TourStage::Run(double seconds) {
    constexpr double kFrame = 1 / 60.0;
    for (int i = 0; i < std::lround(seconds / kFrame); ++i) {
        engine.RunFrame(kFrame);
        if (painter) painter->DrawOrdered(engine.stage, static_cast<float>(engine.time.game));
    }
}

void TourStage::Clear() {
    GameRootUI& root = Ui().GameUi();
    held.clear();
    program.scopes.StopSession();
    root.RemoveLayerElements(false);
    for (SceneObject* object : engine.scenes.Lasting().Objects()) {
        if (object->Get<ErrorDialog>()) object->Destroy();
    }
    Run(0.5);  // what fades out last
}

}  // namespace grindle
