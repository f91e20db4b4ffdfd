#include "engine/services/device.h"

#include <SDL2/SDL_clipboard.h>
#include <SDL2/SDL_misc.h>

#include <algorithm>

namespace grindle {

namespace {

class DesktopDevice : public Device {
  public:
    void CopyText(std::string_view text) override {
        SDL_SetClipboardText(std::string(text).c_str());
    }
    std::string CopiedText() const override {
        char* text = SDL_GetClipboardText();
        const std::string copied = text ? text : "";
        SDL_free(text);
        return copied;
    }
    void Ask(std::string_view, int) override {}  // a desktop grants none

  protected:
    bool Open(const std::string& address) override { return SDL_OpenURL(address.c_str()) == 0; }
};

}  // namespace

// Addresses come from servers and from authored data. Any other kind could start a program.
bool Device::OpenLink(std::string_view address) {
    constexpr std::string_view kKinds[] = {"https://", "http://", "mailto:"};
    const bool known =
        std::any_of(std::begin(kKinds), std::end(kKinds),
                    [=](std::string_view kind) { return address.starts_with(kind); });
    const bool clean = std::all_of(address.begin(), address.end(),
                                   [](unsigned char c) { return c > ' ' && c != 127; });
    return known && clean && Open(std::string(address));
}

std::unique_ptr<Device> MakeDesktopDevice() {
    return std::make_unique<DesktopDevice>();
}

}  // namespace grindle
