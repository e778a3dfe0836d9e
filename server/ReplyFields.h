#pragma once

namespace google::protobuf {
class Message;
}

namespace server {

/// Removes from a reply all fields that the protocol does not specify for its operation, so that no client comes to rely on them.
void removeUnspecifiedFields(google::protobuf::Message& reply, int operation);

}
