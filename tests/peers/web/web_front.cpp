/*
 * Runs a small HTTP server in passes: each call of Work accepts new connections, reads what has
 * come, and answers requests that are complete. An answer comes from the switches if they ask for
 * trouble, else from the first service that knows the path. Exceptions of the services become JSON
 * errors here.
 */
#include "peers/web/web_front.h"

#include "peers/refusal.h"
#include "protostore/json/service_error.h"
#include "protostore/json/tessel_json.h"
#include "support/web_text.h"

namespace grindle {
namespace {

std::string Refuse(const std::string& status, int code, const std::string& message) {
    ServiceError error;
    error.code = code;
    error.message = message;
    return WebReply(status, TesselJson::Serialize(&error));
}

// The step of a path: "/replay/7" is a matter of "replay".
std::string StepOf(const std::string& path) {
    // For "/sync" there is no second slash; npos - 1 is still a huge count, so substr takes all
    // the rest.
    return path.substr(1, path.find('/', 1) - 1);
}

}  // namespace

void WebFront::Work() {
    while (FileDescriptor socket = listener_.Accept()) calls_.emplace_back(std::move(socket));
    calls_.remove_if([this](Call& call) { return !Work(call); });
}

bool WebFront::Work(Call& call) {
    const bool isThere = call.client.Work(
        [&](std::span<const uint8_t> bytes) { call.request.append(bytes.begin(), bytes.end()); });
    if (!isThere) return false;
    if (!call.answered && IsCompleteRequest(call.request)) {
        const std::string step = StepOf(PathOf(call.request));
        if (onRequest) onRequest(step, call.request);
        // Answered before Take, so that a service which looks at the switches itself, as GameWeb
        // does, sees them as they were when the request came.
        const std::string answer = Answer(call.request, switches_.Of(step));
        const Trouble trouble = switches_.Take(step);
        call.client.Send({reinterpret_cast<const uint8_t*>(answer.data()), answer.size()}, trouble);
        // A client who gets no answer, or half of one, may wait for the rest.
        call.answered = !trouble.silent && !trouble.half;
        // Without this the same request would count as complete again in the next pass.
        if (!call.answered) call.request.clear();
    }
    return !call.answered || call.client.HasUnsent();
}

std::string WebFront::Answer(const std::string& request, const Trouble& trouble) {
    if (trouble.status != 0) return WebReply(std::to_string(trouble.status) + " As told", "");
    if (trouble.body) return WebReply("200 OK", *trouble.body);
    const std::string path = PathOf(request);
    try {
        const std::string body = request.substr(request.find("\r\n\r\n") + 4);
        for (IWebService* service : services_) {
            if (const auto answer = service->AnswerRequest(path, body, request)) {
                return WebReply("200 OK", *answer);
            }
        }
        return WebReply("404 Not Found", "");
    } catch (const Refusal& refusal) {
        // The HTTP status is the same for each Refusal; its own code, such as the 404 for an
        // unknown room, travels in the JSON.
        return Refuse("403 Forbidden", refusal.code, refusal.what());
    } catch (const Error& error) {
        return Refuse("400 Bad Request", 400, error.what());
    }
}

}  // namespace grindle
