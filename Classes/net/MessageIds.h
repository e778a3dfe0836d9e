#pragma once

#include <string>

namespace game::messageIds {

/// Returns the protocol's id for the message with this name; 0 for messages that are never sent on their own.
int of(const std::string& messageName);
/// Returns the name of the message with this id, or "".
std::string nameOf(int id);
/// Returns the id of the reply to this request, or 0 if there is none.
int answerTo(int requestId);
/// Returns the operation code, the field `type`, of an encoded request or reply. 0 if the field is missing, or if replies of this kind can
/// be matched with their requests without the code.
int operationIn(int id, const std::string& payload);

}
