// Tests messages that carry the index of a request, but are not the reply to it.

#include <google/protobuf/message.h>

#include <set>

#include "Classes/engine.h"
#include "Classes/net/MessageIds.h"
#include "Classes/net/NetManager.h"
#include "Classes/net/operations.h"
#include "tests/support/GameStage.h"

namespace game {
namespace {

using google::protobuf::Message;

// Sends requests over the game's connection and hands it made-up replies, so that a test can
// choose the type, index and operation of a reply freely. What happens to the current request is
// collected in `m_end`.
class ForeignAnswers : public GameStage {
protected:
    /// Returns a message of this type, empty except for required fields and, if given, the operation code. Null if there is no such type.
    static std::unique_ptr<Message> make(const std::string& name, int operation = 0) {
        // Finds the type by its name among the message types linked into the program, so the test
        // can build messages from a table of names.
        const auto* kind = google::protobuf::DescriptorPool::generated_pool()->FindMessageTypeByName(name);
        if (!kind) return nullptr;
        std::unique_ptr<Message> message(google::protobuf::MessageFactory::generated_factory()->GetPrototype(kind)->New());
        for (int i = 0; i < kind->field_count(); ++i) {
            const auto* field = kind->field(i);
            // Serialising needs the required fields to be set. They get 1 if they are 32-bit
            // integers; required fields of other types are not filled.
            if (field->is_required() && field->cpp_type() == field->CPPTYPE_INT32)
                message->GetReflection()->SetInt32(message.get(), field, 1);
        }
        // Operation 0 means that the type has none. Otherwise the type must have an int32 field
        // called "type", whose value from the loop is replaced here.
        if (operation) message->GetReflection()->SetInt32(message.get(), kind->FindFieldByName("type"), operation);
        return message;
    }
    /// Sends a request and returns its index. Its result is recorded in `m_end`.
    int send(const std::string& name, int operation) {
        m_end.clear();
        // The texts are appended in the order of the calls, so "released granted" also shows that
        // the release comes before the success.
        link->setOutcome(Outcome().releasing([this] { m_end += "released "; }).granted([this] { m_end += "granted"; }).failed([this] {
            m_end += "failed";
        }));
        // The message is destroyed at the end of this statement.
        return link->SendMessage(messageIds::of(name), make(name, operation).get());
    }
    void receive(const std::string& name, int index, int operation = 0) {
        // The name must be a known type, because the result of make() is used without a check for
        // null.
        const std::string payload = make(name, operation)->SerializeAsString();
        link->HandMessage(messageIds::of(name), index, static_cast<unsigned>(payload.size()), payload);
    }

    NetManager* link = NetManager::getInstance();
    std::string m_end;
};

TEST_F(ForeignAnswers, DoNotCompleteAnyKindOfRequest) {
    ASSERT_TRUE(logIn());
    settle();
    // `foreignOperation` is another operation of the same kind of message. It is 0 for kinds that
    // have no operations.
    const struct {
        std::string kind;
        int operation, foreignOperation;
    } cases[] = {
        {"AllianceOpt", op::alliance::Members, op::alliance::Log},
        {"BaseModify", op::city::Move, op::city::ListWishes},
        {"MailOpt", op::mail::Read, op::mail::MarkRead},
        {"PlayerModify", op::player::ListStatuses, op::player::CheckName},
        {"WorldOpt", op::world::ThroneBattles, op::world::PastKings},
        {"BuyItem", 0, 0},
        {"ChatRecord", 0, 0},
        {"GetUserInfo", 0, 0},
        {"ScienceLst", 0, 0},
        {"SimpleRank", 0, 0},
        {"SynUserData", 0, 0},
        {"TaskReward", 0, 0},
        {"UseItem", 0, 0},
    };
    // Each of the 13 requests first receives the replies of the 12 other kinds under its own
    // index, then, where the table names one, a reply of its own kind with another operation.
    // `m_end` must still be empty after that. The matching reply comes last and must still
    // complete the request, which shows that the foreign ones did not use it up. "Dce" starts the
    // name of a request and "Dse" that of its reply, as in DceMailOpt and DseMailOpt.
    for (const auto& asked : cases) {
        const int index = send("Dce" + asked.kind, asked.operation);
        for (const auto& other : cases)
            if (other.kind != asked.kind) receive("Dse" + other.kind, index, other.operation);
        if (asked.foreignOperation) receive("Dse" + asked.kind, index, asked.foreignOperation);
        EXPECT_EQ(m_end, "") << asked.kind;
        receive("Dse" + asked.kind, index, asked.operation);
        EXPECT_EQ(m_end, "released granted") << asked.kind;
    }
}

}
}
