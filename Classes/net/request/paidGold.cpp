/*
 * Remembers which requests cost gold: `sendPaying` adds a record, and `hasPaidGold` takes it out
 * again.
 */
#include "Classes/net/request/paidGold.h"

#include "Classes/net/request/Remembered.h"

namespace game::request {

static Remembered<bool> s_paysGold;

void sendPaying(const google::protobuf::Message& message, const Outcome& outcome) { s_paysGold.send(message, outcome, true); }

bool hasPaidGold(int index) { return s_paysGold.take(index); }

}
