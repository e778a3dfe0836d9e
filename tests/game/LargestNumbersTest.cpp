/*
 * Runs the game on server replies whose numbers are raised to the limits of their types.
 * handleExaggerated() stands between NetManager and DataManager: it parses a payload through
 * protobuf reflection, lets exaggerate() raise the quantities and hands the new bytes to the
 * normal handler. The fixture registers it before a test enters the city and registers the normal
 * handlers again at the end.
 */
#include <google/protobuf/descriptor.h>

#include <limits>
#include <regex>

#include "Classes/Ext/Shorthand.h"
#include "Classes/app/ViewTable.h"
#include "Classes/model/GlobalData.h"
#include "Classes/model/PlayerInfo.h"
#include "Classes/net/DataManager.h"
#include "Classes/net/MessageIds.h"
#include "Classes/net/NetManager.h"
#include "player/samples/ViewPrecondition.h"
#include "tests/support/RoadStage.h"

namespace game {
namespace {

using google::protobuf::FieldDescriptor;
using google::protobuf::Message;

/// Whether the field holds an amount, a time or a power. False for ids, types, places and result codes.
bool isQuantity(const FieldDescriptor& field) {
    // The pattern is tied to the end of the name only, so "itemId" and "k2" are left alone while
    // "gold" is raised. Any new field whose name ends in one of these words is left alone too. The
    // expression is static, so it is compiled once and not for each field.
    static const std::regex names(
        "(id|ids|type|kind|pos|pt|state|ret|op|op[0-9]|index|level|lv|pic|icon|step|rank|language|pointid|srvtime|region|group|k[0-9]*)$",
        std::regex::icase);
    return !std::regex_search(field.name(), names);
}

// Reflection has a differently named setter for each number type, so the caller passes the two
// that fit and Number follows from them.
template <class Number>
void raise(Message& message, const FieldDescriptor* field,
           void (google::protobuf::Reflection::*set)(Message*, const FieldDescriptor*, Number) const,
           void (google::protobuf::Reflection::*setInList)(Message*, const FieldDescriptor*, int, Number) const) {
    const auto* reflection = message.GetReflection();
    constexpr Number largest = std::numeric_limits<Number>::max();
    if (!field->is_repeated()) return (reflection->*set)(&message, field, largest);
    // Overwrites the elements that exist. The list keeps its length.
    for (int i = 0; i < reflection->FieldSize(message, field); ++i) (reflection->*setInList)(&message, field, i, largest);
}

/// Sets every quantity in the message to the largest value of its type.
void exaggerate(Message& message) {
    using R = google::protobuf::Reflection;
    const auto* reflection = message.GetReflection();
    std::vector<const FieldDescriptor*> fields;
    // ListFields() returns only fields that are set, so a field that the server left out stays
    // absent.
    reflection->ListFields(message, &fields);
    for (const FieldDescriptor* field : fields) {
        // Only signed 32-bit and 64-bit fields are raised. Strings, enums and other number types
        // keep their values.
        if (field->cpp_type() == FieldDescriptor::CPPTYPE_INT32 && isQuantity(*field))
            raise(message, field, &R::SetInt32, &R::SetRepeatedInt32);
        if (field->cpp_type() == FieldDescriptor::CPPTYPE_INT64 && isQuantity(*field))
            raise(message, field, &R::SetInt64, &R::SetRepeatedInt64);
        if (field->cpp_type() != FieldDescriptor::CPPTYPE_MESSAGE) continue;
        // Descends into nested messages, one by one if the field is a list, so quantities at any
        // depth are raised.
        if (!field->is_repeated()) exaggerate(*reflection->MutableMessage(&message, field));
        for (int i = 0; field->is_repeated() && i < reflection->FieldSize(message, field); ++i)
            exaggerate(*reflection->MutableRepeatedMessage(&message, field, i));
    }
}

void handleExaggerated(int id, int index, unsigned length, const std::string& payload) {
    const auto* type = google::protobuf::DescriptorPool::generated_pool()->FindMessageTypeByName(messageIds::nameOf(id));
    // An id without a generated message type cannot be parsed, so its payload goes on as it is.
    if (!type) return DataManager::HandleMessage(id, index, length, payload);
    const std::unique_ptr<Message> reply(google::protobuf::MessageFactory::generated_factory()->GetPrototype(type)->New());
    // The partial calls accept a message that lacks required fields, here and when writing it
    // again.
    reply->ParsePartialFromString(payload);
    exaggerate(*reply);
    DataManager::HandleMessage(id, index, length, reply->SerializePartialAsString());
}

/// Fixture in which every quantity in a wire message arrives with the largest possible value; named commands arrive unchanged. The
/// sanitizer reports arithmetic that overflows.
class LargestNumbers : public RoadStage {
protected:
    LargestNumbers() {
        for (int id = 513; id <= 1051; ++id) NetManager::getInstance()->RegisterHandle(id, &handleExaggerated);
    }
    // NetManager is shared by the whole process, so the next test would otherwise still get
    // exaggerated replies.
    ~LargestNumbers() override { DataManager::getInstance()->RegisterHandle(); }
};

TEST_F(LargestNumbers, DoNotOverflowInCityAndWorld) {
    ASSERT_TRUE(enterCity());
    seconds(5);
    // Proves that the raised values reached the model. Otherwise the test could pass without
    // testing anything.
    EXPECT_EQ(data()->playerInfo.gold, std::numeric_limits<int>::max());
    ASSERT_TRUE(goToWorld());
    seconds(5);
    takeErrors();
}

TEST_F(LargestNumbers, DoNotOverflowOnTheMainPages) {
    ASSERT_TRUE(enterCity());
    for (const std::string name : {"MailPopUpView", "MailSystemListPopUp", "RoleInfoView", "YuanJunDetailView", "AllianceInfoView",
                                   "StoreView", "GoldExchangeView", "TroopsView", "GeneralsPopupView", "ScienceListView",
                                   "ActivityListView", "AllRankListPopUpView", "SacrificePopUpView", "WatchtowerView"}) {
        SCOPED_TRACE(name);
        // Tries again until the view's precondition is met, because the view is opened directly
        // and not through the buttons that lead to it.
        ASSERT_TRUE(runUntil([&] { return ViewPrecondition::reach(name); }));
        ASSERT_TRUE(ViewTable::open(name));
        rest();
        // Closes the page, so that the next one opens without the earlier ones beneath it.
        popups()->removeAllPopupView();
    }
    takeErrors();
}

}
}
