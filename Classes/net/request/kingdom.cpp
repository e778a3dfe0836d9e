/*
 * Requests a leaderboard by sending the enum's number as the type: `PlayersByKills` becomes 3.
 */
#include "Classes/net/request/kingdom.h"

#include "Classes/net/request/send.h"
#include "DceSimpleRank.pb.h"

namespace game::request {

void ranking(Ranking kind, const Outcome& outcome) {
    DceSimpleRank message;
    message.set_type(static_cast<int>(kind));
    send(message, outcome);
}

}
