/*
 * Turns the triangles of a finished ImGui frame into sprites. PaintGui goes through the draw lists
 * in their order, clips each command to its rectangle, and either lets Painter draw it or calls
 * the function that a tool left for that place. The numbers in the commands are places in paints,
 * so both have to come from the same frame.
 */
#include "devtools/gui/gui_painter.h"

#include <imgui.h>

#include <cstddef>
#include <span>

#include "engine/render/picture/texture.h"
#include "engine/render/sprites/sprite_batch.h"

namespace grindle {
namespace {

class Painter {
  public:
    Painter(const Texture& letters, float screenHeight, SpriteBatch& batch)
        : letters_(letters), top_(screenHeight), batch_(batch) {}

    // ImGui gives left, top, right and bottom. With a height of 600, y from 10 to 30 becomes 570
    // to 590.
    Rect Upright(const ImVec4& r) const { return {{r.x, top_ - r.w}, {r.z, top_ - r.y}}; }

    // Two triangles that share a side are one quad, as nearly all are.
    void Draw(std::span<const ImDrawIdx> indices, const ImDrawVert* vertices) {
        for (size_t i = 0; i + 3 <= indices.size();) {
            const ImDrawIdx* t = &indices[i];
            // ImGui writes a rectangle as the corners 0, 1, 2 and 0, 2, 3, so the sixth index is
            // the fourth corner. A lone triangle repeats its third corner instead.
            const bool isQuad = i + 6 <= indices.size() && t[3] == t[0] && t[4] == t[2];
            const ImDrawVert& first = vertices[t[0]];
            batch_.Picture(letters_,
                           {Corner(first), Corner(vertices[t[1]]), Corner(vertices[t[2]]),
                            Corner(vertices[t[isQuad ? 5 : 2]])},
                           ColourOf(first.col));
            i += isQuad ? 6 : 3;
        }
    }

  private:
    SpriteBatch::Corner Corner(const ImDrawVert& v) const {
        return {{v.pos.x, top_ - v.pos.y}, {v.uv.x, v.uv.y}};
    }
    static Colour ColourOf(ImU32 packed) {
        const ImVec4 c = ImGui::ColorConvertU32ToFloat4(packed);
        return {c.x, c.y, c.z, c.w};
    }

    const Texture& letters_;
    const float top_;
    SpriteBatch& batch_;
};

}  // namespace

void PaintGui(const ImDrawData& frame, const Texture& letters,
              const std::vector<std::function<void(SpriteBatch& batch)>>& paints,
              float screenHeight, SpriteBatch& batch) {
    Painter painter(letters, screenHeight, batch);
    batch.SetSpace(glm::mat4(1), 1);
    for (const ImDrawList* list : std::span(frame.CmdLists, frame.CmdListsCount)) {
        for (const ImDrawCmd& command : list->CmdBuffer) {
            batch.PushClip(painter.Upright(command.ClipRect));
            if (command.UserCallback) {
                paints[reinterpret_cast<size_t>(command.UserCallbackData)](batch);
                // The function may have set a space of its own, and the commands after it count in
                // pixels again.
                batch.SetSpace(glm::mat4(1), 1);
            } else {
                painter.Draw(
                    {&list->IdxBuffer[static_cast<int>(command.IdxOffset)], command.ElemCount},
                    list->VtxBuffer.Data + command.VtxOffset);
            }
            batch.PopClip();
        }
    }
}

}  // namespace grindle
