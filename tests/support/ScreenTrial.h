#pragma once

#include <set>

#include "Classes/app/ViewTable.h"
#include "tests/support/PlayStage.h"

/// Tries entries of the view table in the running game, and gathers what is wrong with them.
class ScreenTrial : public PlayStage {
protected:
    /// Opens the screen, taps and drags all over it and closes it. One line for each fault: an error line, a missing text
    /// or picture, a place holder left in a label, an object that stays.
    std::string faultsOf(const game::ViewTable::Entry& entry);
    /// The same for the way to the city, and the city's first seconds.
    std::string faultsOfStart();

    ScreenTrial();
    ~ScreenTrial() override;

private:
    void note(const std::string& fault);
    std::string takeFaults();
    /// In few, long frames.
    void live(float seconds);

    bool reachScene();
    /// Leaves a screen open that still is. Null when it cannot open now.
    engine::Node* open();
    void close();
    void inspect();

    void lookForGrowth();
    void lookForSurvivors();
    /// Does it to the screen as it is when opened; false when that no longer opens, which is a fault.
    bool touch(const std::string& name, const std::function<void(engine::Node*)>& gesture);
    void tapButtons();
    void dragLists();
    void tapAllOver();

    const game::ViewTable::Entry* m_entry = nullptr;
    engine::Weak<engine::Node> m_view, m_topPopup;
    std::string m_lastTouch;
    /// Every node that the screen has held.
    std::map<const engine::Node*, engine::Weak<engine::Node>> m_nodes;
    std::mutex m_faultsMutex;
    std::set<std::string> m_faults;
};
