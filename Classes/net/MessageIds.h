#pragma once

#include <string>

namespace game::messageIds {

/// The protocol's numbers: under which id a message travels, by the message's name. 0 for messages that never travel.
int of(const std::string& messageName);
/// The message of this id; "" when there is none.
std::string nameOf(int id);
/// The message that answers a request of this id; 0 when none does.
int answerTo(int requestId);
/// The operation code in the field `type` of this request or reply, given as bytes. 0 if the field is missing, and for messages whose
/// reply is read without it.
int operationIn(int id, const std::string& payload);

}
