/*
 * Forwards short global calls to the shared objects of the model and the engine. Each call asks
 * for the object again and keeps no pointer, so these functions hold no state of their own.
 */
#include "Classes/Ext/Shorthand.h"

#include "Classes/model/GlobalData.h"

namespace game {

GlobalData* data() { return GlobalData::shared(); }

int now() { return data()->getWorldTime(); }

Size windowSize() { return Director::getInstance()->getWinSize(); }

UserDefaults* defaults() { return UserDefaults::sharedUserDefault(); }

Scheduler* scheduler() { return Director::getInstance()->getScheduler(); }

CCSafeNotificationCenter* news() { return CCSafeNotificationCenter::sharedNotificationCenter(); }

void post(const std::string& name, Object* object) { news()->postNotification(name, object); }

void postAll(std::initializer_list<const char*> names) {
    for (const char* name : names) post(name);
}

}
