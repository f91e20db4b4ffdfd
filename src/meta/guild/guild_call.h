#pragma once

#include <memory>
#include <string>

#include "foundation/text/qz_lang.h"

namespace grindle {

// What came of a call to the services of guilds. Whoever waits for the command knows it then.
struct GuildCall {
    bool succeeded = false;
    // The error as the player reads it. It stays when there was no answer.
    std::string error = TextFor(-1, "");

    // The service's own words are for players; negative codes are faults of the connection.
    static std::string TextFor(int code, const std::string& message) {
        if (code >= 0 && !message.empty()) return message;
        return QZLang::Tran("dialog-disconnected",
                            "Could not connect to server. Please check your internet connection.");
    }

    template <class Service, class Command>
    static void Send(Service& service, const std::shared_ptr<Command>& command,
                     const std::shared_ptr<GuildCall>& call) {
        command->CustomErrorHandler = [call](int code, const std::string& message) {
            call->error = TextFor(code, message);
        };
        service.Execute(command);
    }
};

}  // namespace grindle
