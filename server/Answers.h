#pragma once

#include <google/protobuf/message.h>

#include <functional>
#include <memory>
#include <string>

namespace server {

class Session;

/// The answer to one type of request: the messages of request and reply, and the function that handles it.
struct Answer {
    using Message = google::protobuf::Message;
    /// Handles the request and fills in the reply. Returns the reply's `ret`: 0 for success, or else the id of an error text. After an
    /// error, all changes to the player and to the realm's records are rolled back.
    using Function = std::function<int(Session&, const Message&, Message&)>;

    const Message* request;
    /// An empty message of the reply's type; null for requests without a reply.
    const Message* reply;
    Function function;
};

/// Returns the answer registered for this operation code, or else the one for the whole request. If neither is registered, returns an
/// answer that refuses the request. Null if the server does not know the request at all.
const Answer* findAnswer(const std::string& requestName, int operation = 0);
/// Registers the answer to one operation code of a request, or with 0 to the whole request.
void enterAnswer(Answer answer, int operation = 0);

template <class Request, class Reply>
Answer answerBy(int (*function)(Session&, const Request&, Reply&)) {
    return {&Request::default_instance(), &Reply::default_instance(),
            [function](Session& session, const Answer::Message& request, Answer::Message& reply) {
                return function(session, static_cast<const Request&>(request), static_cast<Reply&>(reply));
            }};
}

/// Registers the answer to some operation codes (the field `type`) of a request:
///     const Operations<DceWorldOpt, DseWorldOpt> marching({March, Recall}, march);
template <class Request, class Reply>
struct Operations {
    Operations(std::initializer_list<int> codes, int (*function)(Session&, const Request&, Reply&)) {
        for (const int code : codes) enterAnswer(answerBy(function), code);
    }
};

/// Registers the answer to a whole request, from the feature's own file:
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
