#pragma once

#include <map>
#include <set>
#include <span>
#include <string>
#include <string_view>
#include <vector>

#include "foundation/random/guid.h"
#include "foundation/text/base64.h"

namespace grindle {

struct TestAccount {
    std::string varnel;  // its id
    std::string ruvel;   // what its device logs in with
    std::string ticket;  // the ticket of the last login
};

// Everybody whom the test services know.
class Accounts {
  public:
    TestAccount& Create() {
        const std::string number = std::to_string(accounts_.size() + 1);
        TestAccount& account = accounts_["player-" + number];
        account = {.varnel = "player-" + number, .ruvel = "device-" + NewGuid()};
        return account;
    }
    // An account by its token; null for nobody.
    TestAccount* FindByToken(const std::string& ruvel) { return Find(&TestAccount::ruvel, ruvel); }
    TestAccount* FindByTicket(const std::string& ticket) {
        return Find(&TestAccount::ticket, ticket);
    }
    void LogIn(TestAccount& account) { account.ticket = "ticket-" + NewGuid(); }

    // Looks through all that the services receive. What devices log in with is nobody else's.
    void Watch(const std::string& step, std::span<const uint8_t> received) {
        const std::string_view text(reinterpret_cast<const char*>(received.data()),
                                    received.size());
        for (const auto& [id, account] : accounts_) {
            if (Holds(text, account.ruvel)) tokensSeen_.insert(step);
        }
    }
    const std::set<std::string>& StepsWithTokens() const { return tokensSeen_; }

  private:
    // Whether a text holds a token in the clear, or in Base64, which has three forms of it.
    static bool Holds(std::string_view text, const std::string& token) {
        if (text.find(token) != text.npos) return true;
        for (size_t shift = 0; shift < 3; ++shift) {
            std::vector<uint8_t> bytes(shift);
            bytes.insert(bytes.end(), token.begin(), token.end());
            const std::string form = ToBase64(bytes);
            if (text.find(form.substr(4, form.size() - 8)) != text.npos) return true;
        }
        return false;
    }

    TestAccount* Find(std::string TestAccount::*member, const std::string& value) {
        for (auto& [id, account] : accounts_) {
            if (!value.empty() && account.*member == value) return &account;
        }
        return nullptr;
    }

    std::map<std::string, TestAccount> accounts_;
    std::set<std::string> tokensSeen_;
};

}  // namespace grindle
