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

/// Null for a request that nobody answers.
const Answer* findAnswer(const std::string& requestName);
void enterAnswer(Answer answer);

/// Enters a feature's answers into the table, from the feature's own file:
///     const Answers<DceBuyItem, DseBuyItem> buying(buyItem);
template <class Request, class Reply>
struct Answers {
    explicit Answers(int (*function)(Session&, const Request&, Reply&)) {
        enterAnswer({&Request::default_instance(), &Reply::default_instance(),
                     [function](Session& session, const Answer::Message& request, Answer::Message& reply) {
                         return function(session, static_cast<const Request&>(request), static_cast<Reply&>(reply));
                     }});
    }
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
