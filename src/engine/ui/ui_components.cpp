/*
 * Registers the UI's component types with the prototypes, grouped into rectangles and canvases,
 * graphics, controls with their event system, and layout.
 */
#include "engine/ui/ui_components.h"

#include "engine/prototypes/prototypes.h"
#include "engine/ui/canvas/canvas.h"
#include "engine/ui/canvas/canvas_group.h"
#include "engine/ui/canvas/world_canvas.h"
#include "engine/ui/controls/button.h"
#include "engine/ui/controls/scroll_view.h"
#include "engine/ui/controls/slider.h"
#include "engine/ui/controls/text_field.h"
#include "engine/ui/controls/toggle.h"
#include "engine/ui/events/event_system.h"
#include "engine/ui/graphics/label.h"
#include "engine/ui/graphics/ui_image.h"
#include "engine/ui/layout/fitters.h"
#include "engine/ui/layout/layout_group.h"
#include "engine/ui/layout/layout_item.h"

namespace grindle {

void RegisterUiComponents(Prototypes& prototypes) {
    prototypes.Register<UiRect, Canvas, CanvasScaler, WorldCanvas, CanvasGroup, Mask>();
    prototypes.Register<UiImage, Label>();
    prototypes.Register<EventSystem, Button, Toggle, Slider, ScrollView, TextField>();
    // Only concrete groups are listed: LayoutGroup is abstract and LineGroup has a protected
    // constructor, so neither can be created by itself. A new kind of group needs its own entry.
    prototypes
        .Register<RowGroup, ColumnGroup, GridGroup, LayoutItem, ContentFitter, AspectFitter>();
}

}  // namespace grindle
