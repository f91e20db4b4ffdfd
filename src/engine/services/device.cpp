/*
 * Holds the desktop's answers to the Device interface, through SDL, and the parts that all devices
 * share. OpenLink checks an address before the virtual Open sees it, so each device gets the same
 * filter. KeepAwake is built on Ask, which lets a device that only records see it as two favours.
 */
#include "engine/services/device.h"

#include <SDL2/SDL_clipboard.h>
#include <SDL2/SDL_misc.h>
#include <SDL2/SDL_video.h>
#include <unistd.h>

#include <algorithm>
#include <cstdlib>
#include <sstream>

namespace grindle {

namespace {

constexpr std::string_view kAwake = "keep awake";

// Links are opened by xdg-open. SDL leaves them to it, and does not tell when there is none.
bool HasOpener() {
    const char* path = std::getenv("PATH");
    std::istringstream folders(path ? path : "");
    for (std::string folder; std::getline(folders, folder, ':');) {
        if (access((folder + "/xdg-open").c_str(), X_OK) == 0) return true;
    }
    return false;
}

class DesktopDevice : public Device {
  public:
    // SDL wants a text that ends with a zero, which a string_view does not promise, hence the
    // string.
    void CopyText(std::string_view text) override {
        SDL_SetClipboardText(std::string(text).c_str());
    }
    std::string CopiedText() const override {
        // SDL allocates this text, so it is copied first and then given back with SDL_free.
        char* text = SDL_GetClipboardText();
        const std::string copied = text ? text : "";
        SDL_free(text);
        return copied;
    }
    void Ask(std::string_view favour, int value) override {
        if (favour != kAwake) return;  // a desktop grants no other
        value ? SDL_DisableScreenSaver() : SDL_EnableScreenSaver();
    }

  protected:
    bool Open(const std::string& address) override {
        return HasOpener() && SDL_OpenURL(address.c_str()) == 0;
    }
};

}  // namespace

// Addresses come from servers and from authored data. Any other kind could start a program.
bool Device::OpenLink(std::string_view address) {
    constexpr std::string_view kSafe[] = {"https://", "mailto:", "market://", "itms-apps://"};
    // Compares without regard to the case of ASCII letters, by folding the address only: "MAILTO:"
    // matches "mailto:". The entries of the list therefore have to be in lower case.
    const auto startsWith = [&](std::string_view start) {
        return address.size() >= start.size() &&
               std::ranges::equal(address.substr(0, start.size()), start, {}, [](char c) {
                   return c >= 'A' && c <= 'Z' ? static_cast<char>(c - 'A' + 'a') : c;
               });
    };
    // Refuses spaces, control characters and every byte beyond ASCII. An empty address passes here
    // but matches no start, so it is refused as well.
    const bool printable = std::ranges::all_of(address, [](char c) { return c > ' ' && c < 0x7F; });
    return printable && std::ranges::any_of(kSafe, startsWith) && Open(std::string(address));
}

// The answer is a null pointer with a deleter, which shared_ptr still runs when the last copy
// goes. Testing it as a bool gives false although it is in force. The deleter uses this device,
// which must outlive the answer.
std::shared_ptr<void> Device::KeepAwake() {
    Ask(kAwake, 1);
    return {nullptr, [this](void*) { Ask(kAwake, 0); }};
}

std::unique_ptr<Device> MakeDesktopDevice() {
    return std::make_unique<DesktopDevice>();
}

}  // namespace grindle
