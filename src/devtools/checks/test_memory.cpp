/*
 * Turns the program's memory use into captures that can be subtracted and printed. Difference and
 * DescribeMemory both go through one table of member pointers, so a figure has to be in that table
 * to be compared and shown.
 */
#include "devtools/checks/test_memory.h"

#include <algorithm>
#include <cstdio>

#include "engine/services/memory_use.h"
#include "foundation/text/number_text.h"

namespace grindle {
namespace {

struct Figure {
    const char* name;
    int64_t TestMemoryCapture::*member;
};
constexpr Figure kFigures[] = {
    {"Script heap", &TestMemoryCapture::scriptHeapSize},
    {"Script heap in use", &TestMemoryCapture::scriptUsedSize},
    {"Allocated", &TestMemoryCapture::totalAllocatedMem},
    {"Reserved", &TestMemoryCapture::reservedScenoMem},
    {"Reserved but unused", &TestMemoryCapture::unusedReservedScenoMem},
};

// Kilobytes are whole, with the rest cut off, and megabytes have two decimals: 524288 bytes become
// "512 KB (0.50 MB)", and 1535 bytes "1 KB (0.00 MB)". Differences may be negative.
std::string FormatBytes(int64_t bytes) {
    char megabytes[32];
    std::snprintf(megabytes, sizeof megabytes, "%.2f",
                  static_cast<float>(bytes) * (1 / 1024.0f) * (1 / 1024.0f));
    return AddCommasToInt(bytes / 1024) + " KB (" + megabytes + " MB)";
}

}  // namespace

TestMemoryCapture CaptureMemory() {
    const MemoryUse use = ReadMemoryUse();
    TestMemoryCapture memory;
    memory.totalAllocatedMem = use.used;
    memory.reservedScenoMem = use.reserved;
    // Should more be in use than is reserved, the unused part is zero and not negative.
    memory.unusedReservedScenoMem = std::max<int64_t>(use.reserved - use.used, 0);
    return memory;
}

TestMemoryCapture Difference(const TestMemoryCapture& before, const TestMemoryCapture& after) {
    TestMemoryCapture difference;
    for (const Figure& figure : kFigures) {
        // A figure that has shrunk comes out negative.
        difference.*figure.member = after.*figure.member - before.*figure.member;
    }
    return difference;
}

std::string DescribeMemory(const TestMemoryCapture& memory) {
    std::string text;
    for (const Figure& figure : kFigures) {
        text += std::string(figure.name) + " = " + FormatBytes(memory.*figure.member) + "\n";
    }
    return text;
}

}  // namespace grindle
