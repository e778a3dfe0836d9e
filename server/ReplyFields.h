#pragma once

namespace google::protobuf {
class Message;
}

namespace server {

/// If ReplyFields.cpp lists this type of reply, removes the fields that are not listed for the operation, so that no client comes to rely
/// on them.
void removeUnspecifiedFields(google::protobuf::Message& reply, int operation);

}
