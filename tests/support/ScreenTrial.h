#pragma once

#include <set>

#include "Classes/app/ViewTable.h"
#include "tests/support/PlayStage.h"

/// Fixture that opens entries of the view table in the running game, touches them everywhere and collects the faults.
class ScreenTrial : public PlayStage {
protected:
    /// Opens the screen, taps and drags all over it and closes it. Returns one line for each fault, such as an error line, a missing
    /// picture, or an object that is not released.
    std::string faultsOf(const game::ViewTable::Entry& entry);
    /// Returns one line for each fault from the start of the game to the first seconds in the city.
    std::string faultsOfStart();

    ScreenTrial();
    ~ScreenTrial() override;

private:
    void note(const std::string& fault);
    std::string takeFaults();
    /// Runs the game for this long, in few, long frames.
    void live(float seconds);

    bool reachScene();
    /// Opens the screen, unless it is still open on top. Null if it cannot be opened.
    engine::Node* open();
    void close();
    void inspect();

    void lookForGrowth();
    void lookForSurvivors();
    /// Opens the screen if necessary, and runs the gesture on it. False if the screen no longer opens, which is also noted as a fault.
    bool touch(const std::string& name, const std::function<void(engine::Node*)>& gesture);
    void tapButtons();
    void dragLists();
    void tapAllOver();

    const game::ViewTable::Entry* m_entry = nullptr;
    engine::Weak<engine::Node> m_view, m_topPopup;
    std::string m_lastTouch;
    /// All nodes that `inspect` has found in the screen so far.
    std::map<const engine::Node*, engine::Weak<engine::Node>> m_nodes;
    std::mutex m_faultsMutex;
    std::set<std::string> m_faults;
};
