#include "Classes/net/request/send.h"

#include <google/protobuf/message.h>

#include "Classes/engine.h"
#include "Classes/net/MessageIds.h"
#include "Classes/net/NetManager.h"

namespace game::request {

void send(const google::protobuf::Message& message, Callback* callback) {
    NetManager* link = NetManager::getInstance();
    if (callback) link->setCallbackFunc(callback);
    link->SendMessage(messageIds::of(message.GetTypeName()), &message);
}

}
