/*
 * Checks that the message types survive being written and read back, without naming their fields.
 * The types are collected through the descriptors of the generated code, each one is filled by
 * reflection with distinct values, serialized, parsed and compared as text. Fixed totals of types
 * and fields make a change of the protocol visible.
 */
#include <google/protobuf/descriptor.h>
#include <google/protobuf/message.h>

#include <memory>
#include <set>

#include "Classes/net/MessageIds.h"
#include "DseInit.pb.h"

namespace game {
namespace {

using google::protobuf::Descriptor;
using google::protobuf::FieldDescriptor;
using google::protobuf::Message;

/// Gives every field a different value, including nested ones; lists get two entries. The depth is limited, because some messages contain
/// their own type.
void fill(Message& message, int& next, int depth = 0) {
    const auto* reflection = message.GetReflection();
    for (int i = 0; i < message.GetDescriptor()->field_count(); ++i) {
        const FieldDescriptor* field = message.GetDescriptor()->field(i);
        for (int n = 0; n < (field->is_repeated() ? 2 : 1); ++n) {
            // The counter is shared with the nested calls, so a value does not repeat within a
            // message, and two swapped fields of one type would show.
            const int value = ++next;
            // Picks the Add or the Set method of the reflection, since calling the wrong one for a
            // field is a fatal error in protobuf.
            auto set = [&](auto one, auto many, auto given) {
                if (field->is_repeated())
                    (reflection->*many)(&message, field, given);
                else
                    (reflection->*one)(&message, field, given);
            };
            using R = google::protobuf::Reflection;
            switch (field->cpp_type()) {
                // Negative, so that the sign has to survive as well.
                case FieldDescriptor::CPPTYPE_INT32: set(&R::SetInt32, &R::AddInt32, -value); break;
                // Ten billion does not fit into 32 bits, so a field that was cut to that size
                // would be noticed.
                case FieldDescriptor::CPPTYPE_INT64: set(&R::SetInt64, &R::AddInt64, 10000000000 + value); break;
                case FieldDescriptor::CPPTYPE_BOOL: set(&R::SetBool, &R::AddBool, value % 2 == 0); break;
                case FieldDescriptor::CPPTYPE_DOUBLE: set(&R::SetDouble, &R::AddDouble, value + 0.5); break;
                case FieldDescriptor::CPPTYPE_STRING: set(&R::SetString, &R::AddString, "text " + std::to_string(value)); break;
                case FieldDescriptor::CPPTYPE_MESSAGE:
                    // Leaves the nested field unset at the fifth level; a type that contains
                    // itself would otherwise recurse without end.
                    if (depth == 4) break;
                    fill(field->is_repeated() ? *reflection->AddMessage(&message, field) : *reflection->MutableMessage(&message, field),
                         next, depth + 1);
                    break;
                // FAIL returns from the function, which works only because fill() returns nothing.
                default: FAIL() << field->full_name() << " has a type that no wire message uses";
            }
        }
    }
}

std::vector<const Descriptor*> allMessages() {
    std::vector<const Descriptor*> types;
    std::set<std::string> files;
    // There is no list of all message types: collect the types of all message ids, and those in the files that they depend on.
    const auto* pool = google::protobuf::DescriptorPool::generated_pool();
    // Visits each file once: a failed insert means that it was seen already, so shared
    // dependencies do not add their types twice. A null file is skipped.
    std::function<void(const google::protobuf::FileDescriptor*)> visit = [&](const auto* file) {
        if (!file || !files.insert(file->name()).second) return;
        for (int i = 0; i < file->message_type_count(); ++i) types.push_back(file->message_type(i));
        for (int i = 0; i < file->dependency_count(); ++i) visit(file->dependency(i));
    };
    // The range has gaps; an id without a message has an empty name.
    for (int id = 513; id <= 1051; ++id)
        if (!messageIds::nameOf(id).empty()) {
            const Descriptor* type = pool->FindMessageTypeByName(messageIds::nameOf(id));
            EXPECT_TRUE(type) << messageIds::nameOf(id);
            if (type) visit(type->file());
        }
    // No message id leads to these files, so they are named here. A name that is not found is
    // skipped by visit() and shows up as a wrong total of types.
    for (const char* unused : {"DceAllianceMap", "DceBagItemLst", "DceDailyQuestLst", "DceLoad", "DceStateLst", "DseAdminPush",
                               "DseAllianceMap", "DseBaseUpdate", "DseDailyQuestLst", "DseHelpInfoPush", "DseStateLst", "DseUserData"})
        visit(pool->FindFileByName(std::string(unused) + ".proto"));
    return types;
}

TEST(Messages, MessagesSurviveSerialization) {
    const std::vector<const Descriptor*> types = allMessages();
    EXPECT_EQ(types.size(), 163u);
    int fields = 0;
    for (const Descriptor* type : types) {
        fields += type->field_count();
        const Message* kind = google::protobuf::MessageFactory::generated_factory()->GetPrototype(type);
        ASSERT_TRUE(kind) << type->name();
        // New() passes ownership to the caller, while the prototype stays with the factory.
        std::unique_ptr<Message> sent(kind->New()), received(kind->New());
        int next = 0;
        fill(*sent, next);
        ASSERT_TRUE(received->ParseFromString(sent->SerializeAsString())) << type->name();
        EXPECT_EQ(received->DebugString(), sent->DebugString());
        // An unknown field would mean that some bytes did not match the type's own description.
        EXPECT_TRUE(received->GetReflection()->GetUnknownFields(*received).empty()) << type->name();
    }
    EXPECT_EQ(fields, 1057) << "A field was added or removed. The live protocol must have the same fields: if it has, change this number.";
}

TEST(Messages, EmptyInitialStateHasDefaults) {
    DseInit state;
    ASSERT_TRUE(state.ParseFromString(""));
    // The 1 is the default declared for the field; without a declaration protobuf would give 0.
    EXPECT_EQ(state.levelup(), 1);
}

}
}
