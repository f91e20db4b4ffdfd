#pragma once

#include <chrono>
#include <functional>
#include <map>
#include <random>
#include <span>
#include <vector>

#include "foundation/platform/clock.h"

namespace grindle {

struct LinkFaults {
    std::chrono::microseconds delay{0};
    std::chrono::microseconds jitter{0};  // up to as much more, so datagrams overtake each other
    double loss = 0;                      // shares of all datagrams
    double duplicated = 0;
    double truncated = 0;
};

// One direction of a network with faults, in a time of its own.
class SimulatedLink {
  public:
    using Receiver = std::function<void(std::span<const uint8_t> datagram)>;

    SimulatedLink(unsigned seed, LinkFaults faults, Receiver receiver)
        : faults(faults), random_(seed), receiver_(std::move(receiver)) {}

    void Send(std::span<const uint8_t> datagram, SteadyTime now) {
        if (Happens(faults.loss)) return;
        for (int copies = Happens(faults.duplicated) ? 2 : 1; copies > 0; --copies) {
            size_t size = datagram.size();
            // A header always arrives whole: less of it closes the connection.
            if (size > 8 && Happens(faults.truncated)) size = 8 + random_() % (size - 8);
            const auto late = faults.jitter * std::uniform_real_distribution<>()(random_);
            const auto arrival =
                now + std::chrono::duration_cast<SteadyTime::duration>(faults.delay + late);
            underway_.emplace(arrival, std::vector(datagram.begin(), datagram.begin() + size));
        }
    }

    void Deliver(SteadyTime now) {
        while (!underway_.empty() && underway_.begin()->first <= now) {
            const auto next = underway_.extract(underway_.begin());
            receiver_(next.mapped());
        }
    }

    LinkFaults faults;

  private:
    bool Happens(double share) { return std::uniform_real_distribution<>()(random_) < share; }

    std::mt19937 random_;
    const Receiver receiver_;
    std::multimap<SteadyTime, std::vector<uint8_t>> underway_;
};

}  // namespace grindle
