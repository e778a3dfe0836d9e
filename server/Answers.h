#pragma once

#include <google/protobuf/message.h>

#include <functional>
#include <memory>
#include <string>

namespace server {

class Session;

/// How one request is answered.
struct Answer {
    using Message = google::protobuf::Message;
    /// Returns what the reply tells as `ret`: 0, or the id of an error text. A refused request leaves the player's state as it was.
    using Function = std::function<int(Session&, const Message&, Message&)>;

    const Message* request;
    /// Null for requests that nothing answers.
    const Message* reply;
    Function function;
};

/// The answer to this operation code, or else to the whole request; null when nobody answers any of it.
const Answer* findAnswer(const std::string& requestName, int operation = 0);
/// Operation 0 stands for the whole request.
void enterAnswer(Answer answer, int operation = 0);

template <class Request, class Reply>
Answer answerBy(int (*function)(Session&, const Request&, Reply&)) {
    return {&Request::default_instance(), &Reply::default_instance(),
            [function](Session& session, const Answer::Message& request, Answer::Message& reply) {
                return function(session, static_cast<const Request&>(request), static_cast<Reply&>(reply));
            }};
}

/// Enters the answer to some codes of a request, which its field `type` tells:
///     const Operations<DceWorldOpt, DseWorldOpt> marching({March, Recall}, march);
template <class Request, class Reply>
struct Operations {
    Operations(std::initializer_list<int> codes, int (*function)(Session&, const Request&, Reply&)) {
        for (const int code : codes) enterAnswer(answerBy(function), code);
    }
};

/// Enters a feature's answers into the table, from the feature's own file:
///     const Answers<DceBuyItem, DseBuyItem> buying(buyItem);
template <class Request, class Reply>
struct Answers {
    explicit Answers(int (*function)(Session&, const Request&, Reply&)) { enterAnswer(answerBy(function)); }
};

template <class Request>
struct Answers<Request, void> {
    explicit Answers(void (*function)(Session&, const Request&)) {
        enterAnswer({&Request::default_instance(), nullptr, [function](Session& session, const Answer::Message& request, Answer::Message&) {
                         function(session, static_cast<const Request&>(request));
                         return 0;
                     }});
    }
};

}
