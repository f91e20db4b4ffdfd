#pragma once

#include <cstdint>
#include <string>
#include <variant>
#include <vector>

#include "foundation/core/live.h"

namespace grindle {

// A static method of the program's Java side, on devices that have one.
struct NativeCall {
    using Argument = std::variant<int32_t, int64_t, std::string>;

    std::string javaClass;
    std::string method;
    std::vector<Argument> arguments;

    bool operator==(const NativeCall&) const = default;
};

// What a phone does for the program when the program itself may not be running.
class NativeBridge : public Live {
  public:
    virtual void Call(NativeCall call) = 0;
};

// A desktop has no Java side, so this one only keeps what it is asked for last.
class RecordedNativeBridge : public NativeBridge {
  public:
    std::vector<NativeCall> calls;

    void Call(NativeCall call) override {
        constexpr size_t kMost = 100;
        if (calls.size() == kMost) calls.erase(calls.begin());
        calls.push_back(std::move(call));
    }
};

}  // namespace grindle
