#pragma once

#include <map>
#include <string>

#include "foundation/random/guid.h"

namespace grindle {

struct TestAccount {
    std::string varnel;  // its id
    std::string ruvel;   // what its device logs in with
    std::string ticket;  // of the last login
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
    // Null for nobody.
    TestAccount* FindByToken(const std::string& ruvel) { return Find(&TestAccount::ruvel, ruvel); }
    TestAccount* FindByTicket(const std::string& ticket) {
        return Find(&TestAccount::ticket, ticket);
    }
    void LogIn(TestAccount& account) { account.ticket = "ticket-" + NewGuid(); }

  private:
    TestAccount* Find(std::string TestAccount::*member, const std::string& value) {
        for (auto& [id, account] : accounts_) {
            if (!value.empty() && account.*member == value) return &account;
        }
        return nullptr;
    }

    std::map<std::string, TestAccount> accounts_;
};

}  // namespace grindle
