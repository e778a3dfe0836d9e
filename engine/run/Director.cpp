/*
 * Drives the game through `mainLoop` and converts between surface pixels and window points. A
 * requested scene waits in `m_nextScene` until `changeScene` makes it the running one, between the
 * timers and the drawing. Other threads hand over work through the queue, which has its own mutex;
 * the remaining state has no lock here and belongs to the main thread.
 */
#include "engine/run/Director.h"

#include <mutex>
#include <vector>

#include "engine/action/Action.h"
#include "engine/picture/Texture.h"
#include "engine/render/Renderer.h"
#include "engine/run/Errands.h"
#include "engine/run/Keypad.h"
#include "engine/run/NotificationCenter.h"
#include "engine/run/Scheduler.h"
#include "engine/scene/Scene.h"
#include "engine/touch/Touch.h"

namespace engine {

/// Queued work for the main thread. Any thread may add to it.
struct Director::Queue {
    std::mutex mutex;
    std::vector<std::function<void()>> work;

    std::vector<std::function<void()>> take() {
        std::vector<std::function<void()>> taken;
        std::lock_guard<std::mutex> lock(mutex);
        // Swapping lets the caller run the work after the lock is released, so that work can queue
        // more work without a deadlock.
        taken.swap(work);
        return taken;
    }
};

// The director is never destroyed, because objects that are destroyed at the end of the process remove themselves from its dispatchers.
Director* Director::getInstance() {
    static auto* director = new Director;
    return director;
}

Director::Director()
    : m_queue(new Queue),
      m_scheduler(new Scheduler),
      m_actions(new ActionManager),
      m_touches(new TouchDispatcher),
      m_keypad(new KeypadDispatcher),
      m_renderer(new Renderer) {}

Director::~Director() = default;

void Director::setFrameSize(float width, float height, Size margin) {
    if (!(width > 0) || !(height > 0)) return;
    m_frameSize = {width, height};
    m_margin = margin;
    // A picture of 1280 x 1704 pixels gives 640 x 852 points and a scale factor of 2.
    m_winSize = {640, 640 * height / width};
}

Point Director::fromSurface(float x, float y) const {
    float scale = getScaleFactor();
    // With a scale of 2, a height of 852 points and a margin of 0 x 100 pixels, the pixel (640,
    // 300) becomes the point (320, 752).
    return {(x - m_margin.width) / scale, m_winSize.height - (y - m_margin.height) / scale};
}

void Director::runWithScene(Scene* scene) {
    replaceScene(scene);
    if (!m_scene) changeScene();
}

void Director::replaceScene(Scene* scene) { m_nextScene = scene; }

void Director::changeScene() {
    if (!m_nextScene) return;
    // Empties `m_nextScene` before any handler runs, so that a scene requested in `onExit` or
    // `onEnter` stays there for the next change. `last` keeps the old scene alive until its
    // cleanup is done.
    Ref<Scene> last = std::exchange(m_scene, std::exchange(m_nextScene, nullptr));
    if (last == m_scene) return;
    if (last) {
        last->onExit();
        last->cleanup();
    }
    Ref<Scene> entering = m_scene;
    entering->onEnter();
}

void Director::pause() { m_paused = true; }
void Director::resume() { m_paused = false; }
void Director::stopAnimation() { m_animating = false; }
void Director::startAnimation() { m_animating = true; }
void Director::end() { m_ended = true; }

void Director::mainLoop(float seconds) {
    if (!m_animating || m_ended) return;
    ++m_frames;
    if (!m_paused) {
        m_scheduler->tick(seconds);
        m_actions->tick(seconds);
    }
    changeScene();
    drawScene(seconds);
    FramePool::shared().drain();
    runQueue();
}

void Director::drawScene(float seconds) {
    m_renderer->advanceTime(seconds);
    if (!m_drawing || !m_scene) return;
    // At a scale of 2, a margin of 100 pixels above and below is 50 points each, so a window 852
    // points high is drawn on a surface of 952.
    const Size margin = m_margin / getScaleFactor();
    m_renderer->begin(m_winSize + margin * 2, m_frameSize + m_margin * 2);
    m_renderer->push({1, 0, 0, 1, margin.width, margin.height});
    m_renderer->pushClip({{}, m_winSize});
    m_scene->visit(*m_renderer);
    m_renderer->popClip();
    m_renderer->pop();
    m_renderer->end();
}

void Director::performOnMainThread(std::function<void()> work) {
    // `keep` moves the work away only if it returns true; otherwise the work is still intact for
    // the queue.
    if (errands::keep(work)) return;
    std::lock_guard<std::mutex> lock(m_queue->mutex);
    m_queue->work.push_back(std::move(work));
}

void Director::runQueue() {
    // Repeats until the queue is empty, so work that is queued by other work runs in the same
    // frame.
    for (auto batch = m_queue->take(); !batch.empty(); batch = m_queue->take())
        for (auto& work : batch) work();
}

void Director::restoreContext() {
    m_renderer->contextLost();
    Shader::reloadAll();
    TextureCache::shared()->reloadAllTextures();
    NotificationCenter::shared()->postNotification("event_come_to_foreground");
}

void Director::purge() {
    m_nextScene = nullptr;
    // The scene leaves before the scheduler, actions and dispatchers are emptied, so its handlers
    // still find their registrations there.
    if (Ref<Scene> last = std::exchange(m_scene, nullptr)) {
        last->onExit();
        last->cleanup();
    }
    errands::dropKept();
    m_queue->take();
    m_touches->removeAllDelegates();
    m_touches->setDispatchEvents(true);
    m_keypad->removeAllDelegates();
    m_actions->removeAllActions();
    m_scheduler->unscheduleAll();
    m_scheduler->setTimeScale(1);
    FramePool::shared().drain();
    // These are the initial values from the class definition; the frame size and margin are kept.
    m_frames = 0;
    m_interval = 1.0 / 48;
    m_paused = m_ended = false;
    m_animating = m_drawing = true;
}

}
