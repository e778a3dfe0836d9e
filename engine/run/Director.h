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

/// Runs the frames. Each frame runs the timers and actions, changes the scene, draws, releases temporary objects, and then runs the
/// queued work for the main thread.
class Director {
public:
    static Director* getInstance();

    /// Sets the size of the picture in pixels. The window is always 640 points wide; its height follows from the picture's proportions.
    /// The drawing surface is larger by `margin`, which stays black: its width at each side, and its height above and below.
    void setFrameSize(float width, float height, Size margin = {});
    Size getFrameSize() const { return m_frameSize; }
    /// Returns the size of the window in points.
    Size getWinSize() const { return m_winSize; }
    /// Returns the number of pixels per point.
    float getScaleFactor() const { return m_frameSize.width / m_winSize.width; }
    /// Converts pixels with y downwards, as windows report them, to points with y upwards.
    Point fromSurface(float x, float y) const;

    /// Replaces the scene, at once if none is running yet.
    void runWithScene(Scene* scene);
    /// Replaces the scene just before the next drawing. Timers and actions that run before it still find the old scene.
    void replaceScene(Scene* scene);
    Scene* getRunningScene() const { return m_scene; }

    /// Stops timers and actions, but not the drawing.
    void pause();
    void resume();
    bool isPaused() const { return m_paused; }
    /// Stops all frames until `startAnimation` is called.
    void stopAnimation();
    void startAnimation();
    /// Ends the application after this frame.
    void end();
    bool isEnded() const { return m_ended; }
    /// Sets the desired time from frame to frame, in seconds.
    void setAnimationInterval(double seconds) { m_interval = seconds; }
    double getAnimationInterval() const { return m_interval; }

    /// Runs one frame, which advances the game by `seconds`.
    void mainLoop(float seconds);
    unsigned getTotalFrames() const { return m_frames; }

    /// Runs `work` on the main thread at the end of the current or next frame. Any thread may call this.
    void performOnMainThread(std::function<void()> work);

    Scheduler* getScheduler() const { return m_scheduler; }
    ActionManager* getActionManager() const { return m_actions; }
    TouchDispatcher* getTouchDispatcher() const { return m_touches; }
    KeypadDispatcher* getKeypadDispatcher() const { return m_keypad; }
    Renderer* getRenderer() const { return m_renderer; }
    void setDrawingEnabled(bool enabled) { m_drawing = enabled; }
    bool isDrawingEnabled() const { return m_drawing; }

    /// Must be called when the OpenGL context was lost and created again. Shaders and textures are then rebuilt.
    void restoreContext();

    /// Ends the running scene and removes all timers, actions, delegates and queued work, for a new start in the same process.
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
    Size m_margin;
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
