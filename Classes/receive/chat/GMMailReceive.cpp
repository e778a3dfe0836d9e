/*
 * Forwards answers about the player's questions to the game masters as named messages. The
 * operation in `back` selects the message: the list carries all converted questions, reading
 * carries the question's id, and asking carries no data.
 */
#include "Classes/receive/chat/GMMailReceive.h"

#include "Classes/Ext/Shorthand.h"
#include "Classes/net/DataManager.h"
#include "Classes/net/operations.h"
#include "Classes/receive/ReceiveUtil.h"
#include "DseGMMail.pb.h"

namespace game {

// Success is 1 for this message, not 0, so the registration has to be told as well.
static constexpr int granted = 1;
static ReplyEntry<DseGMMail> s_entry(&GMMailReceive::handleGMMailResponse, GrantedBy{granted});

namespace {
void parseQuestion(const GMMailDialog& dialog, Dictionary* row) {
    enum Writer { Player = 1, GameMaster = 2 };
    constexpr int newlyAnswered = 1;
    fill(row, {{"id", dialog.id()}, {"new", dialog.state() == newlyAnswered}, {"state", dialog.state()}, {"title", dialog.title()}});
    // A dialog shrinks to one question and one answer, and later lines overwrite earlier ones:
    // player "A", game master "B", player "C" gives question "C" and answer "B". Without an answer
    // the key is missing.
    for (const GMMailOne& line : dialog.chat()) {
        if (line.from() == Player) fill(row, {{"question", line.content()}, {"time", line.time()}});
        if (line.from() == GameMaster) fill(row, {{"answer", line.content()}});
    }
}
}

void GMMailReceive::handleGMMailResponse(const DseGMMail& reply, int) {
    if (reply.ret() != granted) return;
    switch (reply.back().type()) {
        case op::support::List: ReceiveUtil::tell("msg_get_gm_maillist_back", listOf(reply.list(), &parseQuestion)); break;
        case op::support::Ask: ReceiveUtil::tell("msg_get_gm_mailsend_back"); break;
        case op::support::Read: ReceiveUtil::tell("msg_get_gm_mailread_back", rowOf({{"id", reply.back().id()}})); break;
    }
}

}
