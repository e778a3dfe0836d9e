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

/// Base fixture of tests that need the running engine. It starts with an empty scene, a window of 640 × 852 points, a frozen clock and no
/// drawing. Frames run only when the test asks for them.
///
/// A frame begins only when the other threads have finished their work, so that a test runs identically on every machine. If the
/// environment variable LATE_ANSWERS holds a seed, their results arrive some frames late, at random.
///
/// An error line that the test does not expect fails it.
class Stage : public testing::Test {
public:
    static constexpr float frameTime = 1.0f / 48;
    /// The world time when a test starts: 2024-01-01 12:00 UTC.
    static constexpr long long startTime = 1704110400;

    Stage();
    ~Stage() override;

    /// Runs `count` frames of `seconds` each and advances the clock by them.
    void frames(int count = 1, float seconds = frameTime);
    void seconds(float duration) { frames(static_cast<int>(duration / frameTime + 0.5f)); }
    /// Runs frames until the condition holds; false if it does not within `maxFrames`.
    bool runUntil(const std::function<bool()>& condition, int maxFrames = 480);
    /// Like `runUntil`, with enough frames for a long exchange with a server.
    bool eventually(const std::function<bool()>& condition) { return runUntil(condition, 5000); }
    /// From now on frames no longer wait for other threads, for tests that block a thread on purpose.
    void stopWaiting() { m_waits = false; }
    /// While halted, frames run for as long as usual, but the clock stands still, so that no timer of the game world falls due.
    void haltClock(bool isHalted) { m_isClockHalted = isHalted; }
    /// For the next `frames`, wire requests and results of other threads wait, as on a slow connection.
    void holdWire(int frames) { m_late = std::max(m_late, frames); }
    Scene* scene() const;

    // Touches, in window points from the lower left corner
    void touchDown(Point point, int finger = 0);
    void touchMove(Point point, int finger = 0);
    void touchUp(Point point, int finger = 0);
    void tap(Point point);
    /// Taps the middle of the node.
    void tap(const Node* node);
    /// Touches at `from`, moves to `to` in `steps` moves with a frame after each, and lifts.
    void drag(Point from, Point to, int steps = 8);

    /// Turns drawing on or off. To check the drawn pixels, use the fixture `Canvas`.
    void setDrawing(bool draws);
    /// Announces one error line that contains this text. The line does not fail the test; its absence does.
    void expectError(const std::string& part);
    /// Returns the unannounced error lines so far, which then no longer fail the test.
    std::vector<std::string> takeErrors();

    /// Ends the scene and returns one line for each class of which more objects live than when the test started. Classes whose name
    /// contains one of `kept` are ignored.
    std::string leftBehind(const std::vector<std::string>& kept = {});

protected:
    /// Returns whether the other threads have finished; called repeatedly until true. In `ServerStage`, each call also lets the servers
    /// handle their requests.
    virtual bool areOthersDone();

private:
    void waitForOthers();
    void hear(const std::string& line);
    int drawDelay();

    bool m_waits = true, m_isClockHalted = false;
    /// The number of frames for which results of other threads are still held back.
    int m_late = 0;
    std::optional<std::mt19937> m_delays;
    std::mutex m_mutex;
    std::vector<std::string> m_expected, m_unexpected;
    std::string m_livingBefore;
};

}
