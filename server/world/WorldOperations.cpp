/*
 * Wraps an answering function so that the player's totals are added to its reply, and enters the
 * result under each given code.
 */
#include "server/world/WorldOperations.h"

#include "DceWorldOpt.pb.h"
#include "DseWorldOpt.pb.h"
#include "server/Answers.h"
#include "server/Session.h"

namespace server {

WorldOperations::WorldOperations(std::initializer_list<int> codes, int (*function)(Session&, const DceWorldOpt&, DseWorldOpt&)) {
    Answer answer = answerBy(function);
    answer.function = [act = answer.function](Session& session, const Answer::Message& request, Answer::Message& message) {
        // Run the operation first, so that the totals already lack what it cost. They are filled
        // in whatever the result is.
        const int result = act(session, request, message);
        auto& reply = static_cast<DseWorldOpt&>(message);
        session.player().fillTotals(reply.mutable_money(), reply.mutable_res());
        return result;
    };
    for (const int code : codes) enterAnswer(answer, code);
}

}
