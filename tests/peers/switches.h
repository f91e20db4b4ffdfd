#pragma once

#include <map>
#include <optional>
#include <string>
#include <string_view>

namespace grindle {

// What goes wrong with the answers to one step of a client.
struct Trouble {
    bool once = false;  // then all is well again

    double slow = 0;  // seconds
    bool silent = false;
    bool hangUp = false;
    bool half = false;  // half of the answer, and then nothing more
    bool garbage = false;
    bool singleBytes = false;
    bool twice = false;
    bool bare = false;         // without the records in it
    bool shortened = false;    // a batch without its last answer
    bool newestFirst = false;  // notices
    bool ends = false;         // a season, or a day
    int status = 0;            // of the gateway, or of HTTP
    std::string refuses;       // each call to a service of the gateway, with these words
    std::string redirect;      // to HOST:PORT
    bool stranger = false;     // somebody else's certificate
    double notices = 0;        // seconds until the others hear of a lost line

    std::optional<std::string> body;  // over HTTP, in place of the answer
    std::string maintenance;          // why nobody may play
    std::string newer;                // what there is newer data of: "game", "lang" and "news"
};

// The switches of the test services: at the start, and while they run. A step is a service of the
// gateway ("userservice"), the first part of a path ("sync"), "connect" for the gateway's door, or
// "relay".
class Switches {
  public:
    static std::string Help();

    // Sets "sync=slow:3,once"; without a word all is well again. Throws for unknown ones.
    void Set(std::string_view text);
    void Set(const std::string& step, const Trouble& trouble) { troubles_[step] = trouble; }
    // The trouble for the next answer.
    Trouble Take(const std::string& step);
    const Trouble& Of(const std::string& step) const;

  private:
    std::map<std::string, Trouble> troubles_;
};

}  // namespace grindle
