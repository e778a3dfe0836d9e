#pragma once

#include <atomic>
#include <functional>
#include <memory>
#include <vector>

#include "Classes/engine.h"

namespace game {

class CCPThread;

/// Runs methods on five worker threads: one is for `runInNetThread`, which the game does not call; the other four take turns. Passes
/// results back to the main thread. The method's target and argument stay alive until the method has run, and are released on the main
/// thread.
class CCThreadManager : public Object {
public:
    static CCThreadManager* getInstance();
    ~CCThreadManager() override;

    template <class T, class U>
    void runInNewThread(T* target, void (U::*method)(Object*), Object* object = nullptr) {
        post(m_next++ % generalWorkers, carry(target, static_cast<Callback::WithObject>(method), object));
    }
    template <class T, class U>
    void runInNetThread(T* target, void (U::*method)(Object*), Object* object = nullptr) {
        post(generalWorkers, carry(target, static_cast<Callback::WithObject>(method), object));
    }
    /// Runs the method on the main thread, at the end of this frame or the next one. Can be called on any thread.
    template <class T, class U>
    void runInMainThread(T* target, void (U::*method)(Object*), Object* object = nullptr) {
        Director::getInstance()->performOnMainThread(carry(target, static_cast<Callback::WithObject>(method), object));
    }

private:
    static constexpr unsigned generalWorkers = 4;
    CCThreadManager();
    static std::function<void()> carry(Object* target, Callback::WithObject method, Object* object);
    void post(unsigned worker, std::function<void()> work);

    std::vector<std::unique_ptr<CCPThread>> m_workers;
    std::atomic<unsigned> m_next{0};
};

}
