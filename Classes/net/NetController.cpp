/*
 * Answers named commands locally through the answerer. send queues the work, and the queued
 * function wraps the answer in a reply with "cmd" and "params" and hands it to the command.
 */
#include "Classes/net/NetController.h"

#include "Classes/engine.h"
#include "Classes/net/CommandBase.h"

namespace game {

namespace {
CCSafeObject<NetController> s_instance;
}

NetController* NetController::shared() {
    if (!s_instance) s_instance = engine::adopt(new NetController);
    return s_instance;
}

void NetController::purgeShared() { s_instance = nullptr; }

void NetController::send(CommandBase* command) {
    if (!m_answerer) return command->cancel();
    // The captured references keep both objects alive until the queued function runs, even after
    // purgeShared.
    Director::getInstance()->performOnMainThread(
        [this, self = CCSafeObject<NetController>(this), held = CCSafeObject<CommandBase>(command)] {
            // Checked again, because the answerer may have been removed since send.
            Dictionary* params = m_answerer ? m_answerer(held->getMsgCmd(), held->getMsgContent()) : nullptr;
            if (!params) return held->cancel();
            Dictionary* reply = Dictionary::create();
            reply->setString(held->getMsgCmd(), "cmd");
            reply->setObject(params, "params");
            held->handleRecieve(reply);
        });
}

}
