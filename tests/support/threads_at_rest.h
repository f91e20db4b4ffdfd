#pragma once

#include <sys/stat.h>
#include <unistd.h>

#include <filesystem>
#include <fstream>
#include <string>

#include "foundation/core/errors.h"
#include "support/wait_until.h"

namespace grindle {

// Whether all other threads of this program wait for something. One that has work and gets no
// processor does not.
inline bool OthersRest() {
    constexpr const char* kThreads = "/proc/self/task";
    struct stat folder {};
    if (stat(kThreads, &folder) == 0 && folder.st_nlink <= 3) return true;  // there are none
    const std::string own = std::to_string(gettid());
    for (const auto& thread : std::filesystem::directory_iterator(kThreads)) {
        if (thread.path().filename() == own) continue;
        std::string text;
        std::getline(std::ifstream(thread.path() / "stat"), text);
        const size_t state = text.rfind(')') + 2;  // behind the name, which may hold anything
        if (state < text.size() && (text[state] == 'R' || text[state] == 'D')) return false;
    }
    return true;
}

// Lets all other threads do what they can do now. A test whose time passes in pictures calls it for
// each, or a busy machine would leave threads less time than the test believes. One that never
// rests ends the test, which would otherwise wait for it in each picture.
inline void LetOthersWork() {
    if (!WaitUntil(OthersRest)) throw Error("A thread works on and on.");
}

}  // namespace grindle
