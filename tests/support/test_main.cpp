#include <gtest/gtest.h>

#include "support/captured_log.h"
#include "support/strict_log.h"

#if __has_include("scenekit/signals/signal_validation.h")
#include "scenekit/signals/signal_validation.h"
#elif __has_include("protostore/records/proto_item.h")
#include "foundation/signals/game_signals_validator.h"
#endif

namespace grindle {
namespace {

// Watches signals with all that is known about objects here. Only the tests of signals misuse them.
void CheckSignals() {
#if __has_include("scenekit/signals/signal_validation.h")
    EnableSignalValidation();
#elif __has_include("protostore/records/proto_item.h")
    GameSignalsValidator::EnableAllValidations();
#endif
}

}  // namespace
}  // namespace grindle

#ifdef __SANITIZE_THREAD__
// Software OpenGL has threads of its own, which the checker does not understand.
extern "C" const char* __tsan_default_suppressions() {
    return "race:swrast_dri.so\n";
}
#endif

int main(int count, char** words) {
    testing::InitGoogleTest(&count, words);
    grindle::CapturedLog::Usual = std::make_shared<grindle::StrictLog>();
    grindle::Logger::Init({grindle::CapturedLog::Usual});
    grindle::CheckSignals();
    return RUN_ALL_TESTS();
}
