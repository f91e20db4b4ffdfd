/*
 * Logs a caught exception as an error, with a number made from the place and the exception's text
 * together.
 */
#include "foundation/logging/log_exception.h"

#include "foundation/logging/logger.h"

namespace grindle {
namespace {

std::string TextOf(const std::exception_ptr& exception) {
    try {
        // Throwing it again is the way to reach its type; the pointer must not be null.
        std::rethrow_exception(exception);
    } catch (const std::exception& error) {
        return error.what();
    } catch (...) {
        return "Unknown exception.";
    }
}

}  // namespace

void LogException(std::string_view where, const std::exception_ptr& exception) {
    const std::string text = std::string(where) + ": " + TextOf(exception);
    Logger::Error(Logger::CreateErrorHash(text), text);
}

}  // namespace grindle
