#pragma once

namespace google::protobuf {
class Message;
}

namespace server {

/// Takes out of a reply what the protocol does not promise for its operation, so that no client comes to rely on it.
void keepPromised(google::protobuf::Message& reply, int operation);

}
