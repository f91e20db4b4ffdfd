/*
 * Turns hosts and ports into socket addresses and compares them. Numeric hosts are parsed at once;
 * names go to a detached thread that fills a shared Lookup, on which callers wait until it is
 * done, their time is up or they shall stop. A table of lookups lets callers who ask for the same
 * host and port share one search, and an entry leaves it once a caller has taken the answer.
 */
#include "foundation/sockets/socket_address.h"

#include <netdb.h>
#include <netinet/in.h>

#include <condition_variable>
#include <cstring>
#include <map>
#include <memory>
#include <mutex>

#include "foundation/sockets/socket_error.h"
#include "foundation/threads/thread.h"

namespace grindle {
namespace {

// The mutex guards the rest. Error and addresses mean something only once done has a value.
struct Lookup {
    std::mutex mutex;
    std::condition_variable_any finished;
    std::optional<SteadyTime> done;
    int error = 0;  // of getaddrinfo
    std::vector<SocketAddress> addresses;
};
using LookupPtr = std::shared_ptr<Lookup>;

// Asks the name service, and returns an error of getaddrinfo.
int AskForAddresses(const std::string& host, int port, int flags,
                    std::vector<SocketAddress>& addresses) {
    addrinfo wanted{};
    wanted.ai_flags = flags | AI_NUMERICSERV;
    wanted.ai_socktype = SOCK_STREAM;  // one result for each address
    addrinfo* found = nullptr;
    const int error = getaddrinfo(host.c_str(), std::to_string(port).c_str(), &wanted, &found);
    if (error != 0) return error;
    for (const addrinfo* each = found; each; each = each->ai_next) {
        addresses.emplace_back(each->ai_addr, each->ai_addrlen);
    }
    freeaddrinfo(found);
    return 0;
}

// A search for a host gets a thread that nobody waits for: nothing can interrupt the system's
// search, which may take half a minute without a network.
LookupPtr StartLookup(const std::string& host, int port) {
    const auto lookup = std::make_shared<Lookup>();
    // The thread owns a share of the lookup, so it can still write its answer after its waiters
    // have given up.
    Thread([lookup, host, port](const std::stop_token&) {
        std::vector<SocketAddress> addresses;
        const int error = AskForAddresses(host, port, 0, addresses);
        // Locked only after the search: a waiter whose time is up needs this mutex to return.
        const std::lock_guard lock(lookup->mutex);
        lookup->error = error;
        lookup->addresses = std::move(addresses);
        lookup->done = SystemClock().SteadyNow();
        lookup->finished.notify_all();
    }).Detach();
    return lookup;
}

// Searches for hosts under way, whoever waits. An unclaimed answer is good for a while.
class Lookups {
  public:
    using Host = std::pair<std::string, int>;

    LookupPtr Join(const Host& host) {
        const std::lock_guard lock(mutex_);
        // The reference reaches into the map, so a new search replaces a missing or stale entry
        // there.
        LookupPtr& lookup = lookups_[host];
        if (!lookup || !IsGood(*lookup)) lookup = StartLookup(host.first, host.second);
        return lookup;
    }
    void Finish(const Host& host) {
        const std::lock_guard lock(mutex_);
        lookups_.erase(host);
    }

  private:
    // A running search is good however old it is. An answer of 29 seconds ago is used, one of 30
    // is not, and a failure is not handed to callers who join later.
    static bool IsGood(Lookup& lookup) {
        constexpr std::chrono::seconds kFresh(30);
        const std::lock_guard lock(lookup.mutex);
        if (!lookup.done) return true;
        return lookup.error == 0 && SystemClock().SteadyNow() - *lookup.done < kFresh;
    }

    std::mutex mutex_;
    std::map<Host, LookupPtr> lookups_;
};

}  // namespace

SocketAddress::SocketAddress(const sockaddr* address, socklen_t size) : size_(size) {
    std::memcpy(&storage_, address, size);
}

std::optional<SocketAddress> SocketAddress::Parse(const std::string& host, int port) {
    std::vector<SocketAddress> addresses;
    if (host.empty() || port < 0 || port > 65535) return std::nullopt;
    // With AI_NUMERICHOST a name fails at once instead of being looked up, so this does not wait
    // for the network.
    if (AskForAddresses(host, port, AI_NUMERICHOST, addresses) != 0) return std::nullopt;
    return addresses.front();
}

int SocketAddress::Port() const {
    // IPv4 and IPv6 addresses have their port at the same place.
    return ntohs(reinterpret_cast<const sockaddr_in*>(&storage_)->sin_port);
}

// Only family, port and the address itself count, not the scope of an IPv6 address.
bool SocketAddress::operator==(const SocketAddress& other) const {
    if (Family() != other.Family() || Port() != other.Port()) return false;
    if (Family() == AF_INET) {
        const auto host = [](const SocketAddress& address) {
            return reinterpret_cast<const sockaddr_in*>(&address.storage_)->sin_addr.s_addr;
        };
        return host(*this) == host(other);
    }
    const auto host = [](const SocketAddress& address) {
        return &reinterpret_cast<const sockaddr_in6*>(&address.storage_)->sin6_addr;
    };
    return std::memcmp(host(*this), host(other), sizeof(in6_addr)) == 0;
}

bool IsThisDevice(const std::string& host) {
    const auto address = SocketAddress::Parse(host, 0);
    if (!address) return host == "localhost";
    if (address->Family() == AF_INET) {
        const auto* numeric = reinterpret_cast<const sockaddr_in*>(address->Data());
        // The first byte decides, so all of network 127 counts, not just one address.
        return ntohl(numeric->sin_addr.s_addr) >> 24 == IN_LOOPBACKNET;
    }
    const auto* numeric = reinterpret_cast<const sockaddr_in6*>(address->Data());
    return IN6_IS_ADDR_LOOPBACK(&numeric->sin6_addr);
}

std::vector<SocketAddress> FindAddresses(const std::string& host, int port,
                                         const std::stop_token& stop, SteadyTime until) {
    if (const auto numeric = SocketAddress::Parse(host, port)) return {*numeric};

    static Lookups lookups;
    const LookupPtr lookup = lookups.Join({host, port});
    std::unique_lock lock(lookup->mutex);
    // False on a stop as well as at the time limit, so both end in SocketTimeOut; the entry stays
    // in the table for the next caller.
    if (!lookup->finished.wait_until(lock, stop, until, [&] { return lookup->done.has_value(); })) {
        throw SocketTimeOut("Looking for " + host + " took too long");
    }
    const int error = lookup->error;
    std::vector<SocketAddress> addresses = lookup->addresses;
    // Join locks the table first and a lookup second. Calling Finish with the lookup still locked
    // would take them the other way round and could deadlock.
    lock.unlock();
    lookups.Finish({host, port});
    if (error != 0) throw SocketError("No address of " + host + ": " + gai_strerror(error));
    return addresses;
}

}  // namespace grindle
