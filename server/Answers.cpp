#include "Answers.h"

#include <map>

namespace server {

namespace {
std::map<std::string, Answer>& table() {
    static std::map<std::string, Answer> answers;
    return answers;
}
}

const Answer* findAnswer(const std::string& requestName) {
    const auto found = table().find(requestName);
    return found == table().end() ? nullptr : &found->second;
}

void enterAnswer(Answer answer) { table()[answer.request->GetTypeName()] = std::move(answer); }

}
