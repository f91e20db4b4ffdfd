#include "foundation/platform/stack_trace.h"

#include <cxxabi.h>
#include <dlfcn.h>
#include <execinfo.h>

#include <cstdint>
#include <cstdio>
#include <cstdlib>
#include <memory>

namespace grindle {
namespace {

std::string Describe(void* address) {
    Dl_info info{};
    if (dladdr(address, &info) == 0) return "?";
    if (info.dli_sname) {
        int status = 0;
        const std::unique_ptr<char, decltype(&std::free)> name(
            abi::__cxa_demangle(info.dli_sname, nullptr, nullptr, &status), std::free);
        return status == 0 ? name.get() : info.dli_sname;
    }
    // A function without a public name. Its place in the file is the same wherever that is loaded.
    char place[24];
    std::snprintf(
        place, sizeof place, "+0x%zx",
        reinterpret_cast<uintptr_t>(address) - reinterpret_cast<uintptr_t>(info.dli_fbase));
    const std::string file = info.dli_fname;
    return file.substr(file.rfind('/') + 1) + place;
}

}  // namespace

std::string StackTrace() {
    void* frames[48];
    const int count = backtrace(frames, 48);
    std::string text;
    for (int i = 1; i < count; ++i) text += "  at " + Describe(frames[i]) + "\n";
    return text;
}

}  // namespace grindle
