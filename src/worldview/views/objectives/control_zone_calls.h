#pragma once

#include <string>
#include <vector>

namespace grindle {

class Container;
class Entity;
class IngameConversationSignal;
class WorldScenoHooks;
struct IngameConversationSettings;
class Engine;

// What is heard when a control zone changes hands: a sound, the announcer, and the nearest mate.
class ControlZoneCalls {
  public:
    struct Event {
        std::string zone;
        int team;  // the team that took the zone, or took it away
        bool captured;
    };

    void Inject(Container& scope);
    // Adds a call; also in the middle of a frame of the match.
    void Add(Event event) { events_.push_back(std::move(event)); }
    void Forget() { events_.clear(); }
    // Makes the calls that were added, once a picture.
    void Make();

  private:
    void CallCaptured(const Event& event) const;
    void CallNeutralized(const Event& event) const;
    void CallMate(bool isOurs) const;
    void Say(const std::string& line, Entity* speaker = nullptr) const;

    Engine* engine_ = nullptr;
    WorldScenoHooks* hooks_ = nullptr;
    IngameConversationSignal* conversation_ = nullptr;  // a world that is only replayed has none
    const IngameConversationSettings* settings_ = nullptr;
    std::vector<Event> events_;
};

}  // namespace grindle
