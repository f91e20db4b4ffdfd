/*
 * Plays lines one after another: each is cut at its colons into a word and arguments, the word is
 * looked up among the registered handles, and the handle's routine is awaited. Inject has to come
 * before Execute, which needs the session's tasklets.
 */
#include "app/macros/macros_runner.h"

#include <algorithm>

#include "engine/container/container.h"
#include "foundation/core/error_codes.h"
#include "foundation/logging/logger.h"
#include "foundation/text/character_classes.h"

namespace grindle {
namespace {

constexpr char kKeySplitter = ':';

std::string KeyOf(std::string_view word) {
    std::string key(word);
    // Changes only the letters A to Z, whatever the locale. Register and Play both use this, so
    // their keys agree.
    std::ranges::transform(key, key.begin(), [](char c) {
        return c >= 'A' && c <= 'Z' ? static_cast<char>(c - 'A' + 'a') : c;
    });
    return key;
}

// Empty arguments count, and so do blanks: an address among them has to come out as it was.
MacrosRunner::Arguments ArgumentsOf(std::string_view line) {
    MacrosRunner::Arguments arguments;
    // "dialog:heroes:7" gives "heroes" and "7"; "wait:" gives one empty argument and "wait" none.
    // An address is split at its colon too, and joining the parts with colons restores it.
    for (size_t colon = line.find(kKeySplitter); colon != line.npos;) {
        line.remove_prefix(colon + 1);
        colon = line.find(kKeySplitter);
        arguments.emplace_back(line.substr(0, colon));
    }
    return arguments;
}

}  // namespace

void MacrosRunner::Inject(Container& session) {
    session.Get(tasklets_);
}

void MacrosRunner::Register(std::string_view word, MacroHandle handle) {
    handles_[KeyOf(word)] = std::move(handle);
}

TaskletPtr MacrosRunner::Execute(std::vector<std::string> lines) {
    return tasklets_->StartTasklet(Play(std::move(lines)));
}

// The list is taken by value because the coroutine keeps its own copy while it waits. The runner
// itself is not copied and has to outlive the routine.
Routine MacrosRunner::Play(std::vector<std::string> lines) const {
    for (const std::string& line : lines) {
        if (line.empty()) continue;
        const std::string_view word = std::string_view(line).substr(0, line.find(kKeySplitter));
        // Blanks are cut from the word only, so " Wait :1.5" still finds "wait".
        const auto handle = handles_.find(KeyOf(Trim(word)));
        if (handle == handles_.end()) {
            Logger::ErrorCh("Game", ErrorCodes::Macros, "Failed to find macro handle for", line);
            co_return;
        }
        Routine macro = handle->second(ArgumentsOf(line));
        co_await std::move(macro);
    }
}

}  // namespace grindle
