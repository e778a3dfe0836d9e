#pragma once

#include <set>

#include "tests/support/Facts.h"
#include "tests/support/Look.h"
#include "tests/support/RoadStage.h"

namespace game {

/// A road on which the screen is held against the truth. Each look gives one line for each lie, or "".
class WatchingStage : public RoadStage {
protected:
    /// Holds an open page, which looked so at first, against what it says when `reopen` has opened it anew, or has given null.
    std::string staleLinesOf(Node* page, const Look& atFirst, const std::function<Node*()>& reopen);
    std::string staleHud();
    /// What the server knows otherwise, once it has answered everything.
    std::string disagreement();
    /// What opened last has to lie on top.
    std::string buriedPopup() const;
    /// From the city: what a number on the main HUD counts is what its page counts.
    std::string miscounts();
    /// Lets time pass without a finger. Nobody has to ask the server the same more than every few seconds.
    std::string noiseDuring(float seconds, float frame = 0.1f);

    /// Taps so often, before the server can answer. Only what is on top may hear it, and what is paid was asked for on the screen.
    std::string tapWatched(Point place, int times = 1);
    /// That tap changed what is on top before the server could answer.
    bool hasTapShown = false;

    /// Of requests by name and operation code, as the server has heard them.
    using Counts = std::map<std::pair<std::string, int>, int>;

    /// The amounts as they stand on the screen, each in its own spelling.
    std::set<std::string> writtenAmounts() const;
    /// One line for each amount that was not written. One piece of an item needs no price.
    static std::string unaskedAmong(const Facts& paid, const std::set<std::string>& written);

private:
    Counts requestsSince(const Counts& before) const;
    /// Whom the client plays: a new game may have begun.
    std::string playedUid() const;
    /// Puts the finger down.
    std::string touchWatched(Point place);
};

}
