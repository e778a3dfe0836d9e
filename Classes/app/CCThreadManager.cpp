#include "Classes/app/CCThreadManager.h"

#include "Classes/app/CCPThread.h"

namespace game {

CCThreadManager* CCThreadManager::getInstance() {
    // This object is never destroyed. Its threads may be attached to the JVM, and could not detach from it while the process ends.
    static auto* instance = new CCThreadManager;
    return instance;
}

CCThreadManager::CCThreadManager() {
    for (unsigned i = 0; i <= generalWorkers; ++i) m_workers.push_back(CCPThread::create("ChildThread_" + std::to_string(i + 1)));
}

CCThreadManager::~CCThreadManager() = default;

std::function<void()> CCThreadManager::carry(Object* target, Callback::WithObject method, Object* object) {
    if (!target) return [] {};
    // The target and the argument of a method may be nodes, which only the main thread may destroy. So the deleter of `held` releases them
    // on the main thread, whichever thread drops the last reference. This also holds if the game ends before the method has run.
    struct Held {
        Ref<Object> target, object;
    };
    std::shared_ptr<Held> held(new Held{target, object},
                               [](Held* last) { Director::getInstance()->performOnMainThread([owned = std::shared_ptr<Held>(last)] {}); });
    return [held, method] { (held->target.get()->*method)(held->object); };
}

void CCThreadManager::post(unsigned worker, std::function<void()> work) { m_workers[worker]->postMessage({std::move(work)}); }

}
