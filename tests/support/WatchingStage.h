#pragma once

#include <set>

#include "tests/support/Facts.h"
#include "tests/support/Look.h"
#include "tests/support/RoadStage.h"

namespace game {

/// Adds to `RoadStage` checks that the screen shows the true state. Each check returns lines that describe the faults, or "".
class WatchingStage : public RoadStage {
protected:
    /// Compares an open page with the same page after `reopen` has opened it again. `atFirst` is how the page looked before the changes
    /// that it must show. `reopen` returns null if the page cannot be opened any more.
    std::string staleLinesOf(Node* page, const Look& atFirst, const std::function<Node*()>& reopen);
    std::string staleHud();
    /// Waits for all replies, then compares the player's state on the client with that on the server.
    std::string disagreement();
    /// Checks that the top popup is drawn above all others, except dialogs of the map.
    std::string buriedPopup() const;
    /// Checks that the main HUD's badges for mail, quests and alliance match their pages. The city must be open, without popups.
    std::string miscounts();
    /// Runs the game without touches, and reports requests that the client sends more often than every few seconds.
    std::string noiseDuring(float seconds, float frame = 0.1f);

    /// Taps `times` times before any wire request is answered. Checks that no button of a lower popup reacts, that a request that costs
    /// something is sent only once, and that the screen showed each amount that is paid.
    std::string tapWatched(Point place, int times = 1);
    /// Whether the last `tapWatched` changed the look of `front()` before any wire request was answered.
    bool hasTapShown = false;

    /// How many requests the server has received, by name and operation code; code 0 counts all.
    using Counts = std::map<std::pair<std::string, int>, int>;

    /// Returns the numbers that the screen shows, in the format in which it shows them.
    std::set<std::string> writtenAmounts() const;
    /// Returns one line for each paid amount that is not in `written`. A single piece of an item needs no price on the screen.
    static std::string unaskedAmong(const Facts& paid, const std::set<std::string>& written);

private:
    Counts requestsSince(const Counts& before) const;
    /// Returns the id of the client's player, which changes when a new game begins.
    std::string playedUid() const;
    /// Begins a touch. Returns a line if a button of a lower popup reacts to it.
    std::string touchWatched(Point place);
};

}
