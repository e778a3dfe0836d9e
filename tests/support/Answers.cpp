/*
 * Feeds server messages to the client and turns the objects that come back into text, which tests
 * compare as strings. `deliver` passes a serialized message straight to the data manager.
 * `request` first sends a real request, whose index makes a message delivered later count as its
 * reply; the callbacks then store the result as text.
 */
#include "tests/support/Answers.h"

#include "Classes/Ext/CCSafeNotificationCenter.h"
#include "Classes/net/DataManager.h"
#include "Classes/net/MessageIds.h"
#include "Classes/net/NetManager.h"
#include "DceHeartbeat.pb.h"

using engine::Array;
using engine::Dictionary;
using engine::Object;

// Calls itself for nested containers, so a dictionary with a list becomes "{a=1 b=[2 3]}". A null
// pointer fails all three casts and gives "null", as does an object of another type.
std::string show(Object* object) {
    std::string text;
    if (auto* dictionary = dynamic_cast<Dictionary*>(object)) {
        for (const std::string& key : dictionary->keys())
            text += (text.empty() ? "" : " ") + key + "=" + show(dictionary->objectForKey(key));
        return "{" + text + "}";
    }
    if (auto* array = dynamic_cast<Array*>(object)) {
        for (Object* entry : *array) text += (text.empty() ? "" : " ") + show(entry);
        return "[" + text + "]";
    }
    auto* value = dynamic_cast<engine::Value*>(object);
    return value ? value->stringValue() : "null";
}

class RecordedNotifications::Observer : public Object {
public:
    Observer(RecordedNotifications& owner, std::string name) : m_owner(owner), m_name(std::move(name)) {}
    // The object's text follows the name without a space, such as "name{a=1}". Without an object
    // only the name is added.
    void record(Object* object) { m_owner.m_text += (m_owner.m_text.empty() ? "" : " ") + m_name + (object ? show(object) : ""); }

private:
    RecordedNotifications& m_owner;
    std::string m_name;
};

RecordedNotifications::RecordedNotifications(std::initializer_list<const char*> names) {
    for (const char* name : names) {
        m_observers.push_back(engine::adopt(new Observer(*this, name)));
        game::CCSafeNotificationCenter::sharedNotificationCenter()->addObserver(m_observers.back().get(), &Observer::record, name);
    }
}

RecordedNotifications::~RecordedNotifications() {
    // The observers write into this object's text, so they must be unregistered before it is gone.
    for (const auto& observer : m_observers) game::CCSafeNotificationCenter::sharedNotificationCenter()->removeAllObservers(observer);
}

std::string RecordedNotifications::take() { return std::exchange(m_text, ""); }

void Answers::deliver(const std::string& type, const std::string& payload, int index) {
    game::DataManager::HandleMessage(game::messageIds::of(type), index, static_cast<unsigned>(payload.size()), payload);
}

int Answers::request() {
    game::NetManager* link = game::NetManager::getInstance();
    // A success without an object is stored as "1". A failure without a reason gives "no answer",
    // the same text as when no callback has run.
    link->setOutcome(game::Outcome()
                         .granted([answer = m_answer](Object* result) { *answer = result ? show(result) : "1"; })
                         .failed([answer = m_answer](Object* reason) { *answer = reason ? show(reason) : "no answer"; }));
    const DceHeartbeat heartbeat;
    return link->SendMessage(game::messageIds::of(heartbeat.GetTypeName()), &heartbeat);
}
