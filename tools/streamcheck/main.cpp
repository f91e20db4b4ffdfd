// streamcheck FILE: lists what a recorded match consists of, and names the first frame that is
// missing. The file is a saved replay, a stream as it was sent, a list of numbers or a log; or it
// is the name of a match that comes with the game, such as "first-steps".
#include <iostream>

#include "devtools/checks/vexa_sync_stream_validator.h"
#include "foundation/files/write_file_safely.h"
#include "foundation/platform/packed_resources.h"

int main(int count, char** words) {
    if (count != 2) {
        std::cerr << "streamcheck FILE\n";
        return 2;
    }
    grindle::VexaSyncStreamValidator validator(
        [](grindle::LogLevel level, const std::string& line) {
            (level == grindle::LogLevel::Error ? std::cerr : std::cout) << line << "\n";
        });
    try {
        auto bytes = grindle::ReadWholeFile(words[1]);
        if (!bytes) bytes = grindle::PackedResources().Read(std::string("matches/") + words[1]);
        if (!bytes || bytes->empty()) throw grindle::ArgumentError("There is nothing to check.");
        return validator.ParseFile(*bytes) ? 0 : 1;
    } catch (const std::exception& error) {
        std::cerr << error.what() << "\n";
        return 1;
    }
}
