#pragma once

#include <string>

namespace game::messageIds {

/// Returns the id of the message with this name, or 0 if it has none.
int of(const std::string& messageName);
/// Returns the name of the message with this id, or "" if the id is unknown.
std::string nameOf(int id);
/// Returns the id of the message that answers this request, or 0 if the request gets no reply.
int answerTo(int requestId);
/// Returns the operation code of an encoded request or reply, which is its field `type`. Returns 0 if the field is missing, or if the code
/// is not needed to match replies of this kind with their requests.
int operationIn(int id, const std::string& payload);

}
