#pragma once

#include <string>

#include "devtools/checks/test_fixture.h"

namespace grindle {

TestMemoryCapture CaptureMemory();
// What the memory has gained from the first to the second one.
TestMemoryCapture Difference(const TestMemoryCapture& before, const TestMemoryCapture& after);
// The memory, a line for each figure.
std::string DescribeMemory(const TestMemoryCapture& memory);

}  // namespace grindle
