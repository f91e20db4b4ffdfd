/*
 * Keeps the canvases sorted from back to front, draws them in that order and searches them in
 * reverse.
 */
#include "engine/ui/ui.h"

#include <algorithm>

#include "engine/render/stage/stage.h"
#include "engine/ui/canvas/canvas.h"

namespace grindle {

Ui::Ui(Stage& stage) : stage_(stage) {
    stage_.overlay.Add(Bind<&Ui::Draw>(this));
}

Ui::~Ui() {
    stage_.overlay.Remove(Bind<&Ui::Draw>(this));
}

void Ui::Add(Canvas& canvas) {
    // Adding a canvas again moves it to its current order instead of listing it twice. Among
    // equals the latest comes to the front.
    Remove(canvas);
    const auto above = std::find_if(canvases_.begin(), canvases_.end(), [&](const Canvas* other) {
        return other->Order() > canvas.Order();
    });
    canvases_.insert(above, &canvas);
}

void Ui::Remove(Canvas& canvas) {
    std::erase(canvases_, &canvas);
}

void Ui::FinishFrame() {
    // Canvases take their size first, because layouts below depend on it.
    for (Canvas* canvas : canvases_) canvas->FitScreen();
    layout.Finish();
}

void Ui::Draw(SpriteBatch& batch) {
    for (Canvas* canvas : canvases_) canvas->Draw(batch);
}

Graphic* Ui::Find(glm::vec2 pixel, bool byFinger) const {
    for (auto canvas = canvases_.rbegin(); canvas != canvases_.rend(); ++canvas) {
        if (Graphic* found = (*canvas)->Find(pixel, byFinger)) return found;
    }
    return nullptr;
}

}  // namespace grindle
