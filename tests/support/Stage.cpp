/*
 * Drives the engine one frame at a time under a frozen clock, so that the test decides when time
 * passes. Unless results are held back, `frames` moves the clock on, polls `areOthersDone` until
 * the other threads rest, admits their outcomes and then runs the main loop; taps, drags and
 * `runUntil` build on it. Error lines go through `hear`, and those left in either list fail the
 * test in the destructor.
 */
#include "tests/support/Stage.h"

#include <chrono>
#include <cstdlib>
#include <map>
#include <sstream>

#include "engine/device/Log.h"
#include "engine/run/Clock.h"
#include "engine/run/Director.h"
#include "engine/run/Errands.h"
#include "engine/scene/Scene.h"
#include "engine/touch/Touch.h"

namespace engine {

namespace {

/// A test fails if other threads need longer than this for their work. Even on a busy machine they need much less.
constexpr std::chrono::minutes longestWait(2);
/// With LATE_ANSWERS, results arrive up to this many frames late: about a second, as on a slow connection.
constexpr unsigned mostLateFrames = 48;

TouchDispatcher* touches() { return Director::getInstance()->getTouchDispatcher(); }

// Reads lines of a number and a name, such as "3 engine::Node"; the rest of the line is the name,
// so it may contain spaces.
std::map<std::string, int> counts(const std::string& report) {
    std::map<std::string, int> counts;
    std::istringstream lines(report);
    int count;
    for (std::string name; lines >> count && std::getline(lines >> std::ws, name);) counts[name] = count;
    return counts;
}

}

Stage::Stage() {
    log::setListener([this](log::Level level, const std::string& line) {
        if (level == log::Level::Error) hear(line);
    });
    // Setting the variable is enough to turn the delays on: text that is no number gives seed 0.
    if (const char* seed = std::getenv("LATE_ANSWERS")) m_delays.emplace(static_cast<unsigned>(std::atoi(seed)));
    clock::freeze(startTime * 1000);
    Director* director = Director::getInstance();
    director->purge();
    director->setFrameSize(640, 852);
    director->setDrawingEnabled(false);
    // Taken after the purge and before the first scene exists, so that `leftBehind`, which purges
    // too, compares like with like.
    m_livingBefore = living::report();
    director->runWithScene(Scene::create());
}

Stage::~Stage() {
    // Purge while the listener is still set, so that errors during the teardown count; then remove
    // it, because it captures this object.
    Director::getInstance()->purge();
    log::setListener(nullptr);
    clock::unfreeze();
    for (const std::string& line : m_unexpected) ADD_FAILURE() << "unexpected error line: " << line;
    for (const std::string& part : m_expected) ADD_FAILURE() << "this announced error line did not appear: " << part;
}

void Stage::frames(int count, float seconds) {
    if (!m_late) waitForOthers();
    for (int i = 0; i < count; ++i) {
        if (!m_isClockHalted) clock::advance(seconds);
        if (!m_late) {
            // Wait again, because the new time may have started work on the server.
            waitForOthers();
            errands::admitOutcomes();
        }
        Director::getInstance()->mainLoop(seconds);
        // A delay of 3 makes the next three frames run without waiting or admitting outcomes; the
        // third brings it to 0, and waiting resumes.
        m_late = m_late ? m_late - 1 : drawDelay();
        if (!m_late) waitForOthers();
    }
}

int Stage::drawDelay() { return m_delays ? static_cast<int>((*m_delays)() % mostLateFrames) : 0; }

bool Stage::areOthersDone() { return errands::areOver(); }

void Stage::waitForOthers() {
    using Clock = std::chrono::steady_clock;
    const auto end = Clock::now() + longestWait;
    while (m_waits && !areOthersDone()) {
        if (Clock::now() > end) {
            ADD_FAILURE() << "another thread, or the other end of a connection, hangs";
            // Give up for the rest of the test, or each later frame could wait two minutes more.
            return stopWaiting();
        }
        errands::awaitNews(1);
    }
}

bool Stage::runUntil(const std::function<bool()>& condition, int maxFrames) {
    for (int i = 0; i < maxFrames; ++i) {
        if (condition()) return true;
        frames();
    }
    // Check once more, because the last frame may have fulfilled the condition.
    return condition();
}

Scene* Stage::scene() const { return Director::getInstance()->getRunningScene(); }

void Stage::touchDown(Point point, int finger) { touches()->touchesBegan({{finger, point}}); }
void Stage::touchMove(Point point, int finger) { touches()->touchesMoved({{finger, point}}); }
void Stage::touchUp(Point point, int finger) { touches()->touchesEnded({{finger, point}}); }

void Stage::tap(Point point) {
    touchDown(point);
    frames();
    touchUp(point);
    frames();
}

void Stage::tap(const Node* node) {
    Size size = node->getContentSize();
    tap(node->convertToWorldSpace({size.width / 2, size.height / 2}));
}

void Stage::drag(Point from, Point to, int steps) {
    touchDown(from);
    frames();
    for (int i = 1; i <= steps; ++i) {
        touchMove(from + (to - from) * (static_cast<float>(i) / steps));
        frames();
    }
    touchUp(to);
    frames();
}

void Stage::setDrawing(bool draws) { Director::getInstance()->setDrawingEnabled(draws); }

void Stage::hear(const std::string& line) {
    std::lock_guard<std::mutex> lock(m_mutex);
    for (auto part = m_expected.begin(); part != m_expected.end(); ++part) {
        if (line.find(*part) == std::string::npos) continue;
        // One line uses up one announcement: a text announced twice must appear in two lines.
        m_expected.erase(part);
        return;
    }
    m_unexpected.push_back(line);
}

void Stage::expectError(const std::string& part) {
    std::lock_guard<std::mutex> lock(m_mutex);
    m_expected.push_back(part);
}

std::vector<std::string> Stage::takeErrors() {
    std::lock_guard<std::mutex> lock(m_mutex);
    return std::exchange(m_unexpected, {});
}

std::string Stage::leftBehind(const std::vector<std::string>& kept) {
    Director::getInstance()->purge();
    std::map<std::string, int> before = counts(m_livingBefore);
    std::string lines;
    for (auto& [name, count] : counts(living::report())) {
        // A class missing at the start counts as 0 there; with 3 objects then and 5 now, 2 are
        // reported.
        int more = count - before[name];
        bool mayStay = false;
        for (const std::string& part : kept) mayStay |= name.find(part) != std::string::npos;
        if (more > 0 && !mayStay) lines += std::to_string(more) + " " + name + "\n";
    }
    return lines;
}

}
