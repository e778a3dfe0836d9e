#pragma once

#include <algorithm>
#include <functional>
#include <mutex>
#include <optional>
#include <random>
#include <string>
#include <vector>

#include <gtest/gtest.h>

#include "engine/base/Geometry.h"
#include "engine/base/Object.h"

namespace engine {

class Node;
class Scene;

/// The fixture of all tests that need the running engine: a fresh director with an empty scene, a window of 640 × 852
/// points, a frozen clock and no drawing. Frames run only when the test asks for them.
///
/// A frame begins only when the other threads are done with what they were asked, so that a test takes the same course on
/// every machine. With a seed in the environment's LATE_ANSWERS they are heard some frames late, as the seed has it.
/// An error line that the test did not announce fails it.
class Stage : public testing::Test {
public:
    static constexpr float frameTime = 1.0f / 48;
    /// What the clock shows when a test starts: 2024-01-01 12:00 UTC.
    static constexpr long long startTime = 1704110400;

    Stage();
    ~Stage() override;

    /// Runs so many frames; the clock goes with them.
    void frames(int count = 1, float seconds = frameTime);
    /// Runs frames for this long.
    void seconds(float duration) { frames(static_cast<int>(duration / frameTime + 0.5f)); }
    /// Runs frames until the condition holds; false when it does not within so many.
    bool runUntil(const std::function<bool()>& condition, int maxFrames = 480);
    /// The same with all the frames that a long exchange with a server may take.
    bool eventually(const std::function<bool()>& condition) { return runUntil(condition, 5000); }
    /// From now on frames wait for nobody, for tests that hold a thread up on purpose.
    void stopWaiting() { m_waits = false; }
    /// From now on frames take their time, but the clock stands still, so that nothing falls due meanwhile.
    void haltClock(bool isHalted) { m_isClockHalted = isHalted; }
    /// Nothing leaves or comes in during the next frames, as on a slow link.
    void holdWire(int frames) { m_late = std::max(m_late, frames); }
    /// The running scene, empty at the start.
    Scene* scene() const;

    // Fingers, in window points
    void touchDown(Point point, int finger = 0);
    void touchMove(Point point, int finger = 0);
    void touchUp(Point point, int finger = 0);
    void tap(Point point);
    /// In the middle of the node.
    void tap(const Node* node);
    /// Down, so many moves with a frame after each, up.
    void drag(Point from, Point to, int steps = 8);

    /// The next frames draw into the offscreen surface, where the test has opened one.
    void setDrawing(bool draws);
    /// One error line with this text is to come before the test ends, and does not fail it.
    void expectError(const std::string& part);
    /// Forgives the error lines so far and hands them over, for tests of damaged files.
    std::vector<std::string> takeErrors();

    /// Ends the scene and tells, one line a class, what lives that did not live when the test started. Classes whose name
    /// holds one of `kept` may stay, such as those of caches.
    std::string leftBehind(const std::vector<std::string>& kept = {});

protected:
    /// Asked again and again until it is true; a stage with a server lets it work here.
    virtual bool areOthersDone();

private:
    void waitForOthers();
    void hear(const std::string& line);
    int drawDelay();

    bool m_waits = true, m_isClockHalted = false;
    /// What others have done comes in after so many frames more.
    int m_late = 0;
    std::optional<std::mt19937> m_delays;
    std::mutex m_mutex;
    std::vector<std::string> m_expected, m_unexpected;
    std::string m_livingBefore;
};

}
