/*
 * Runs Dear ImGui inside the engine for the tools that are shown. Takes sorts the window's events
 * and queues those for the tools; RunFrame hands the queue to ImGui and lets each tool build its
 * widgets; Draw then paints the result over the game. The ImGui context is made by the first Show,
 * so code that needs it checks first that there are tools. The engine counts y from the bottom and
 * ImGui from the top, hence the subtractions from Size().y.
 */
#include "devtools/gui/dev_gui.h"

#include <imgui.h>
#include <imgui_internal.h>

#include <algorithm>
#include <cmath>

#include "devtools/gui/gui_painter.h"
#include "engine/container/container.h"
#include "engine/frame/engine.h"
#include "engine/render/picture/texture.h"
#include "engine/render/sprites/sprite_batch.h"
#include "engine/services/device.h"
#include "engine/window/keyboard.h"
#include "foundation/platform/developer_run.h"
#include "foundation/platform/resource_store.h"
#include "foundation/utils/lists.h"

namespace grindle {
namespace {

constexpr float kBaseDpi = 100;
constexpr int kUsualFont = 14;

// Pairs ImGui's names of keys with the engine's. Start writes them into KeyMap, whose values are
// places in KeysDown; PassOn fills KeysDown by the same engine keys.
constexpr std::pair<ImGuiKey, Key> kKeys[] = {{ImGuiKey_Tab, Key::Tab},
                                              {ImGuiKey_LeftArrow, Key::Left},
                                              {ImGuiKey_RightArrow, Key::Right},
                                              {ImGuiKey_UpArrow, Key::Up},
                                              {ImGuiKey_DownArrow, Key::Down},
                                              {ImGuiKey_PageUp, Key::PageUp},
                                              {ImGuiKey_PageDown, Key::PageDown},
                                              {ImGuiKey_Home, Key::Home},
                                              {ImGuiKey_End, Key::End},
                                              {ImGuiKey_Delete, Key::Delete},
                                              {ImGuiKey_Backspace, Key::Backspace},
                                              {ImGuiKey_Space, Key::Space},
                                              {ImGuiKey_Enter, Key::Enter},
                                              {ImGuiKey_Escape, Key::Escape},
                                              {ImGuiKey_A, Key::A},
                                              {ImGuiKey_C, Key::C},
                                              {ImGuiKey_V, Key::V},
                                              {ImGuiKey_X, Key::X},
                                              {ImGuiKey_Y, Key::Y},
                                              {ImGuiKey_Z, Key::Z}};

// Makes the GUI plain: only quads of one colour each are drawn then.
void MakePlain(ImGuiStyle& style) {
    // Smoothed edges fade from corner to corner, but the painter takes the colour of a whole quad
    // from its first corner.
    style.AntiAliasedLines = style.AntiAliasedLinesUseTex = style.AntiAliasedFill = false;
    style.WindowRounding = style.ChildRounding = style.FrameRounding = 0;
    style.PopupRounding = style.ScrollbarRounding = style.GrabRounding = style.TabRounding = 0;
}

// The wheel is left out on purpose: its position holds how far it was turned, and not a place.
bool IsPointer(const WindowEvent& event) {
    using Kind = WindowEvent::Kind;
    return event.kind == Kind::PointerDown || event.kind == Kind::PointerUp ||
           event.kind == Kind::PointerMove;
}

}  // namespace

// Starts without a context. A unique_ptr does not call its deleter for null, which matters here,
// as DestroyContext would take null to mean the current context.
DevGui::DevGui() : context_(nullptr, ImGui::DestroyContext) {}

DevGui::~DevGui() {
    // engine_ is null if Inject has never run.
    if (engine_) engine_->input.Remove(*this);
}

void DevGui::Inject(Container& app) {
    app.Get(engine_, device_);
    resources_ = &app.Get<const ResourceStore>();
    engine_->input.Add(*this);
    frames_ = Connection(engine_->At(FrameStep::Drawing), Bind<&DevGui::RunFrame>(this));
}

void DevGui::Show(DevTool& tool) {
    // Taken out first, so that a tool is in the list once and moves to the front when it is shown
    // again.
    Hide(tool);
    if (!context_) Start();
    // Needs the context, so it follows Start, and it has to come before the tool is added, while
    // the list still tells that none was shown.
    if (tools_.empty()) ForgetInput();
    tools_.push_back(&tool);
    // Tools get input before screens that have opened meanwhile.
    engine_->input.Remove(*this);
    engine_->input.Add(*this);
    // Cut before the new connection is made; the assignment alone would build the new one while
    // the old one still stood.
    picture_.Disconnect();
    picture_ = Connection(engine_->stage.overlay, Bind<&DevGui::Draw>(this));
}

void DevGui::Hide(DevTool& tool) {
    std::erase_if(tools_, [&](const auto& each) { return each.Get() == &tool; });
}

bool DevGui::Shows(const DevTool& tool) const {
    return std::ranges::any_of(tools_, [&](const auto& each) { return each.Get() == &tool; });
}

glm::vec2 DevGui::Size() const {
    return engine_->stage.screen.size;
}

float DevGui::Scale() const {
    const float dpi = engine_->stage.screen.dpi;
    // Without a known density nothing is scaled. Otherwise 200 dpi gives 2, and 50 dpi gives 0.5
    // on a device but 1 in a developer run.
    if (dpi <= 0) return 1;
    // Letters are not made smaller on a desktop, which is made for them as they are.
    return IsDeveloperRun() ? std::max(1.0f, dpi / kBaseDpi) : dpi / kBaseDpi;
}

void DevGui::Start() {
    context_.reset(ImGui::CreateContext());
    ImGui::SetCurrentContext(context_.get());
    ImGuiIO& io = ImGui::GetIO();
    // Without file names ImGui writes neither its settings nor a log to the disk.
    io.IniFilename = nullptr;
    io.LogFilename = nullptr;
    io.ConfigWindowsMoveFromTitleBarOnly = true;
    for (const auto& [name, key] : kKeys) {
        const bool isLetter = key >= Key::A && key <= Key::Z;
        // Counts on the letters standing in Key in the order of the alphabet without gaps: Key::C
        // is two after Key::A, and 'A' + 2 is 'C'.
        const int letter = 'A' + static_cast<int>(key) - static_cast<int>(Key::A);
        io.KeyMap[name] = static_cast<int>(isLetter ? KeyOfLetter(static_cast<char>(letter)) : key);
    }
    // The clipboard functions are plain pointers that capture nothing, so they get the object
    // through this field.
    io.ClipboardUserData = this;
    io.SetClipboardTextFn = [](void* gui, const char* text) {
        static_cast<DevGui*>(gui)->device_->CopyText(text);
    };
    io.GetClipboardTextFn = [](void* gui) {
        auto& self = *static_cast<DevGui*>(gui);
        // Kept in a member, because ImGui reads the returned pointer after the function has ended.
        self.copied_ = self.device_->CopiedText();
        return self.copied_.c_str();
    };
    MakePlain(ImGui::GetStyle());
    ImGui::StyleColorsDark();
    fontFile_ = resources_->Read("fonts/Lato-Black").value();
    // Called only to enter the usual size first: the font at place 0 is the default one, and
    // FontOf falls back to it. The atlas is still empty here, so the result is null.
    FontOf(kUsualFont * Scale());
    MakeFonts();
}

// Forgets keys and buttons that were held when the last tool went: they were let go of behind its
// back.
void DevGui::ForgetInput() {
    ImGui::SetCurrentContext(context_.get());
    ImGui::ClearActiveID();
    ImGuiIO& io = ImGui::GetIO();
    std::ranges::fill(io.MouseDown, false);
    std::ranges::fill(io.KeysDown, false);
    events_.clear();
}

ImFont* DevGui::FontOf(float pixels) {
    const int size = std::clamp(static_cast<int>(pixels), 6, 200);
    const ImFontAtlas& atlas = *ImGui::GetIO().Fonts;
    const int index = IndexOf(fontSizes_, size);
    if (index >= 0 && index < atlas.Fonts.Size) return atlas.Fonts[index];
    if (index < 0) {
        fontSizes_.push_back(size);
        hasNewSizes_ = true;
    }
    return atlas.Fonts.empty() ? nullptr : atlas.Fonts[0];
}

void DevGui::MakeFonts() {
    // Pairs of first and last letter, ended by a zero.
    constexpr ImWchar kLetters[] = {0x20, 0x17F, 0x2010, 0x2030, 0};
    hasNewSizes_ = false;
    ImFontAtlas& atlas = *ImGui::GetIO().Fonts;
    // Deletes the fonts made so far, so an ImFont pointer must not be kept from one frame to the
    // next.
    atlas.Clear();
    ImFontConfig config;
    // The bytes belong to fontFile_ and serve all sizes; the atlas would otherwise free them
    // itself.
    config.FontDataOwnedByAtlas = false;
    config.OversampleH = 1;
    for (const int size : fontSizes_) {
        atlas.AddFontFromMemoryTTF(fontFile_.data(), static_cast<int>(fontFile_.size()),
                                   static_cast<float>(size), &config, kLetters);
    }
    unsigned char* opacity = nullptr;
    int width = 0;
    int height = 0;
    atlas.GetTexDataAsAlpha8(&opacity, &width, &height);
    // White pixels whose opacity is the shape of the letter, so that the colour a sprite is drawn
    // with becomes that of the text.
    Image image(width, height, {255, 255, 255, 0});
    for (size_t i = 0; i < image.pixels.size(); ++i) image.pixels[i].a = opacity[i];
    if (letters_) {
        letters_->SetPixels(std::move(image));
    } else {
        letters_ = std::make_unique<Texture>(std::move(image));
    }
    atlas.ClearTexData();
}

// --- Input

bool DevGui::Held(Key key) const {
    return Contains(held_, key);
}
bool DevGui::Pressed(Key key) const {
    return Contains(pressed_, key);
}
bool DevGui::PressedWithControl(Key key) const {
    return Contains(pressedWithControl_, key);
}

bool DevGui::IsTyping() const {
    // The list is checked first, as there may be no context before a tool is shown.
    return !tools_.empty() && context_->IO.WantTextInput;
}

// A key that neither the tools nor the game's input got was taken by a text field of the game.
bool DevGui::PressedAsCommand(Key key) const {
    return Pressed(key) && !IsTyping() && (WantsKeys() || engine_->input.Pressed(key));
}

bool DevGui::WantsKeys() const {
    return IsTyping() ||
           std::ranges::any_of(tools_, [](const auto& t) { return t && t->TakesKeys(); });
}

bool DevGui::IsOverTool(glm::vec2 position) const {
    // With a screen 600 high, a pointer at y 590 is at 10 for ImGui.
    const ImVec2 point(position.x, Size().y - position.y);
    return std::ranges::any_of(context_->Windows, [&](const ImGuiWindow* window) {
        return window->Active && !(window->Flags & ImGuiWindowFlags_NoMouseInputs) &&
               window->OuterRectClipped.Contains(point);
    });
}

bool DevGui::Takes(const WindowEvent& event) {
    using Kind = WindowEvent::Kind;
    // The lists of keys are kept even when no tool is shown, since Held and Pressed answer for the
    // whole keyboard. A key that repeats while held counts as one press.
    if (event.kind == Kind::KeyDown && !Held(event.key)) {
        held_.push_back(event.key);
        pressed_.push_back(event.key);
        const bool control = Held(Key::LeftControl) || Held(Key::RightControl);
        if (control) pressedWithControl_.push_back(event.key);
    }
    if (event.kind == Kind::KeyUp) std::erase(held_, event.key);
    if (tools_.empty()) return false;

    if (IsPointer(event)) pointer_ = event.position;
    const bool isKey =
        event.kind == Kind::KeyDown || event.kind == Kind::KeyUp || event.kind == Kind::Text;
    // The wheel has no place of its own, so it is judged by where the pointer was last. A release
    // is queued wherever it happens, or a button pressed over a tool and let go beside it would
    // stay down in ImGui.
    const bool isForTools =
        isKey ? WantsKeys() : event.kind == Kind::PointerUp || IsOverTool(pointer_);
    // Moves are queued even beside the tools, so that ImGui notices when the pointer leaves a
    // widget.
    if (isForTools || event.kind == Kind::PointerMove) events_.push_back(event);
    return isForTools;
}

// Tools see a press and what ended it in two frames, or they would miss both.
void DevGui::PassOn() {
    while (!events_.empty() && PassOn(events_.front())) events_.pop_front();
}

// Returns false when the event has changed something that ImGui must see first; the event then
// stays in the queue and is tried again in the next frame, where it finds nothing left to change
// and is dropped. A tap at a new place thus moves the pointer in the first frame, presses in the
// second and lets go in the third.
bool DevGui::PassOn(const WindowEvent& event) {
    using Kind = WindowEvent::Kind;
    ImGuiIO& io = ImGui::GetIO();
    const auto change = [&](bool& state, bool now) {
        if (state == now) return true;
        state = now;
        return false;
    };
    if (IsPointer(event)) {
        // The pointer moves before it presses: a finger comes out of nowhere, but what it presses
        // has to know that it is there. In whole pixels, as ImGui keeps it.
        const ImVec2 position(std::floor(event.position.x),
                              std::floor(Size().y - event.position.y));
        // Compared after rounding down: ImGui would turn 10.5 into 10, and the press would look
        // new in each frame and never get through.
        const bool isNew = position.x != io.MousePos.x || position.y != io.MousePos.y;
        io.MousePos = position;
        if (isNew && event.kind == Kind::PointerDown) return false;
    }
    switch (event.kind) {
        case Kind::PointerDown:
        case Kind::PointerUp: {
            // Fingers all act as the left button. Buttons beyond those that ImGui knows are
            // dropped.
            const int64_t button = event.pointer >= WindowEvent::kFirstFinger ? 0 : event.pointer;
            if (button >= IM_ARRAYSIZE(io.MouseDown)) return true;
            return change(io.MouseDown[button], event.kind == Kind::PointerDown);
        }
        case Kind::Wheel:
            // Added up, as several turns may arrive before a frame; ImGui sets the sums back to
            // zero when the frame ends.
            io.MouseWheelH += event.position.x;
            io.MouseWheel += event.position.y;
            return true;
        case Kind::KeyDown:
        case Kind::KeyUp:
            return change(io.KeysDown[static_cast<int>(event.key)], event.kind == Kind::KeyDown);
        case Kind::Text:
            io.AddInputCharactersUTF8(event.text.c_str());
            return true;
        default:
            return true;
    }
}

// --- Frames

void DevGui::RunFrame() {
    // Tools that have ended leave the list here, before it is asked whether there is anything to
    // do.
    std::erase_if(tools_, [](const auto& tool) { return !tool; });
    if (!tools_.empty()) {
        ImGui::SetCurrentContext(context_.get());
        ImGuiIO& io = ImGui::GetIO();
        io.DisplaySize = {Size().x, Size().y};
        // ImGui demands a time above zero, so a frame without any counts as a ten-thousandth of a
        // second.
        io.DeltaTime = std::max(static_cast<float>(engine_->time.realDelta), 1e-4f);
        io.KeyCtrl = Held(Key::LeftControl) || Held(Key::RightControl);
        io.KeyShift = Held(Key::LeftShift) || Held(Key::RightShift);
        io.KeyAlt = Held(Key::LeftAlt) || Held(Key::RightAlt);
        // New fonts and input both have to be in place before DrawTools begins the ImGui frame.
        if (hasNewSizes_) MakeFonts();
        PassOn();
        DrawTools();
        const bool wantsKeys = WantsKeys();
        // From now on the tools get the keys, and the game would not hear of the release of those
        // it saw pressed. Done only when this begins, not in each frame.
        if (wantsKeys && !wantedKeys_) engine_->input.LetGoOfKeys();
        wantedKeys_ = wantsKeys;
        if (IsTyping()) engine_->input.writing = Rect::Around(pointer_, glm::vec2(1));
    }
    // Cleared after the tools have drawn, so that they can still ask, and also when there are
    // none.
    pressed_.clear();
    pressedWithControl_.clear();
}

void DevGui::DrawTools() {
    // Both lists belong to one frame. They are emptied here and not at its end, because Draw and
    // Find use them afterwards.
    paints_.clear();
    places_.clear();
    ImGui::NewFrame();
    const std::vector<Weak<DevTool>> tools = tools_;  // a click may change them
    for (const Weak<DevTool>& tool : tools) {
        // A tool drawn earlier in this frame may have hidden or ended this one.
        if (!tool || !Shows(*tool.Get())) continue;
        // A tool that throws is reported, and those after it are still drawn.
        try {
            tool->DrawGui(*this);
        } catch (...) {
            engine_->Report("DevGui", std::current_exception());
        }
        // Ends whatever the failed tool had begun.
        ImGui::ErrorCheckEndFrameRecover(nullptr);
    }
    ImGui::Render();
}

// To be called while a tool draws: the entry goes into the list of the current window, above what
// that has so far and below what follows.
void DevGui::Paint(std::function<void(SpriteBatch& batch)> draw) {
    // The painter finds the function by its number.
    ImGui::GetWindowDrawList()->AddCallback([](const ImDrawList*, const ImDrawCmd*) {},
                                            reinterpret_cast<void*>(paints_.size()));
    // Added after its number was taken, so the number is its place in the list: 0 for the first.
    paints_.push_back(std::move(draw));
}

void DevGui::Draw(SpriteBatch& batch) {
    if (tools_.empty()) return;
    ImGui::SetCurrentContext(context_.get());
    // Null until ImGui has finished a first frame.
    if (const ImDrawData* drawn = ImGui::GetDrawData()) {
        PaintGui(*drawn, *letters_, paints_, Size().y, batch);
    }
}

void DevGui::Mark(std::string_view text, const Rect& place) {
    places_.push_back({std::string(text), place});
}

// Knows what the last frame marked. If several places have the same text, the first one is found.
std::optional<Rect> DevGui::Find(std::string_view text) const {
    const auto found = std::ranges::find(places_, text, &Place::text);
    return found == places_.end() ? std::nullopt : std::optional(found->rect);
}

}  // namespace grindle
