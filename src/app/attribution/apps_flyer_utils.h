#pragma once

#include <string>
#include <vector>

#include "foundation/core/live.h"

namespace grindle {

class Container;

// A service that tells which advertisement a player came from.
class AttributionService : public Live {
  public:
    struct Start {
        std::string key;  // of the deployment
        std::string appId;
        bool debug = false;
    };
    virtual void Begin(const Start& start) = 0;
    // The service's name for this installation; empty when it is not known.
    virtual std::string Id() const = 0;
};

// Desktops have no such service, so this one only keeps what it is asked for.
class RecordedAttributionService : public AttributionService {
  public:
    std::vector<Start> starts;
    std::string id;

    void Begin(const Start& start) override { starts.push_back(start); }
    std::string Id() const override { return id; }
};

// Starts the service with the program, where the deployment has a key for it and the device allows
// it.
class AppsFlyerUtils {
  public:
    void Inject(Container& scope);
};

}  // namespace grindle
