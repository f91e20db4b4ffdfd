#pragma once

namespace grindle {

// How often this thread has asked the general heap for memory. Only programs that are built with
// heap_calls.cpp know; under the sanitizers, which bring a heap of their own, it is always 0.
int HeapCalls();

}  // namespace grindle
