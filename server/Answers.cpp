/*
 * Maps a request's type name to its answers by operation code. Registrations fill the table
 * through enterAnswer; findAnswer tries the exact code, then code 0, and falls back to a refusal.
 */
#include "Answers.h"

#include <map>

#include "engine/device/Log.h"
#include "server/Refusal.h"

namespace server {

namespace {
struct Request {
    std::map<int, Answer> byOperation;
    Answer refusal;
};

// A local static, because objects in other files register their answers during static
// initialization, possibly before this file's globals exist.
std::map<std::string, Request>& table() {
    static std::map<std::string, Request> requests;
    return requests;
}

int refuse(Session&, const Answer::Message& request, Answer::Message&) {
    engine::log::warning("The local server has no answer to this operation: %s", request.ShortDebugString().c_str());
    return NotNow;
}
}

const Answer* findAnswer(const std::string& requestName, int operation) {
    const auto request = table().find(requestName);
    if (request == table().end()) return nullptr;
    const auto& answers = request->second.byOperation;
    for (const int code : {operation, 0})
        if (answers.count(code)) return &answers.at(code);
    return &request->second.refusal;
}

void enterAnswer(Answer answer, int operation) {
    const std::string name = answer.request->GetTypeName();
    Request& request = table()[name];
    request.refusal = {answer.request, answer.reply, refuse};
    // If the code is already taken, emplace keeps the first answer.
    if (!request.byOperation.emplace(operation, std::move(answer)).second)
        engine::log::error("The local server has two answers to %s %d", name.c_str(), operation);
}

}
