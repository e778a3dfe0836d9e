#pragma once

#include <functional>
#include <memory>

#include "engine/base/Geometry.h"
#include "engine/base/Object.h"

namespace engine {

class ActionManager;
class KeypadDispatcher;
class Renderer;
class Scene;
class Scheduler;
class TouchDispatcher;

/// Runs the frames: timers and actions, drawing, the frame pool, then the queue of work for the main thread.
class Director {
public:
    static Director* getInstance();

    /// The surface in pixels; the window is always 640 points wide, its height follows the surface's aspect.
    void setFrameSize(float width, float height);
    Size getFrameSize() const { return m_frameSize; }
    /// The window in points.
    Size getWinSize() const { return m_winSize; }
    /// Pixels in one point.
    float getScaleFactor() const { return m_frameSize.width / m_winSize.width; }
    /// From pixels with y down, as windows report them, to points with y up.
    Point fromSurface(float x, float y) const;

    /// Enters at once when no scene runs yet.
    void runWithScene(Scene* scene);
    /// The scenes change between the timers and the drawing of the next frame.
    void replaceScene(Scene* scene);
    Scene* getRunningScene() const { return m_scene; }

    /// Timers and actions stand still, drawing goes on.
    void pause();
    void resume();
    bool isPaused() const { return m_paused; }
    /// No frames at all.
    void stopAnimation();
    void startAnimation();
    /// Ends the application after this frame.
    void end();
    bool isEnded() const { return m_ended; }
    /// Seconds from frame to frame that the game asks for.
    void setAnimationInterval(double seconds) { m_interval = seconds; }
    double getAnimationInterval() const { return m_interval; }

    /// One frame of this length, whoever drives it: shell, desktop window or test.
    void mainLoop(float seconds);
    unsigned getTotalFrames() const { return m_frames; }

    /// Runs on the main thread at the end of this frame, or of the next one that is not stopped. Any thread may call.
    void performOnMainThread(std::function<void()> work);

    Scheduler* getScheduler() const { return m_scheduler; }
    ActionManager* getActionManager() const { return m_actions; }
    TouchDispatcher* getTouchDispatcher() const { return m_touches; }
    KeypadDispatcher* getKeypadDispatcher() const { return m_keypad; }
    Renderer* getRenderer() const { return m_renderer; }
    /// Without drawing, for tests that need no picture; everything else runs.
    void setDrawingEnabled(bool enabled) { m_drawing = enabled; }

    /// The drawing context was lost and made anew: shaders, textures and state are built again.
    void restoreContext();

    /// Ends the running scene, empties the pools and all dispatchers, for a fresh start in the same process.
    void purge();

private:
    Director();
    ~Director();
    void changeScene();
    void drawScene(float seconds);
    void runQueue();
    struct Queue;
    std::unique_ptr<Queue> m_queue;
    Size m_frameSize{640, 852};
    Size m_winSize{640, 852};
    Ref<Scene> m_scene;
    Ref<Scene> m_nextScene;
    Scheduler* m_scheduler;
    ActionManager* m_actions;
    TouchDispatcher* m_touches;
    KeypadDispatcher* m_keypad;
    Renderer* m_renderer;
    double m_interval = 1.0 / 48;
    unsigned m_frames = 0;
    bool m_paused = false;
    bool m_animating = true;
    bool m_ended = false;
    bool m_drawing = true;
};

}
