#pragma once

#include <memory>
#include <string>
#include <string_view>
#include <vector>

namespace grindle {

// What the program asks of the device around it.
class Device {
  public:
    virtual ~Device() = default;

    // Opens a link with the program that is meant for it: only web pages, app stores and mails.
    // False when it is none of those, or nothing opens it.
    bool OpenLink(std::string_view address);
    virtual void CopyText(std::string_view text) = 0;
    virtual std::string CopiedText() const = 0;
    // Small favours that a device may do or not: "vibrate", "keep awake", "rotate".
    virtual void Ask(std::string_view favour, int value) = 0;
    // The screen stays on for as long as the answer is held.
    [[nodiscard]] std::shared_ptr<void> KeepAwake();

  protected:
    virtual bool Open(const std::string& address) = 0;
};

// The device of a computer with a desktop.
std::unique_ptr<Device> MakeDesktopDevice();

// A device that only notes what it is asked for. A program without a window has this one.
class RecordedDevice : public Device {
  public:
    struct Favour {
        std::string name;
        int value;
        bool operator==(const Favour&) const = default;
    };
    std::vector<std::string> links;
    std::vector<Favour> favours;
    std::string clipboard;

    void CopyText(std::string_view text) override { clipboard = text; }
    std::string CopiedText() const override { return clipboard; }
    void Ask(std::string_view favour, int value) override {
        favours.push_back({std::string(favour), value});
    }

  protected:
    bool Open(const std::string& address) override {
        links.push_back(address);
        return true;
    }
};

}  // namespace grindle
