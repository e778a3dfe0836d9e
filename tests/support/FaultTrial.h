#pragma once

#include <optional>

#include "Classes/app/ViewTable.h"
#include "tests/support/WatchingStage.h"
#include "tests/support/screenNames.h"

namespace game {

/// A request that a screen sends, and the taps that lead to it from the screen's entry in the view table. A tap is named by the text of its
/// target, by its place in the window, such as "at 320,426" from the lower left corner, or as in `placesOnGround`. A tapped text field is
/// filled in. Without taps, opening the screen sends the request.
struct SentRequest {
    std::string name;
    int operation = 0;
    std::string screen;
    std::vector<std::string> taps;
};
std::string describe(const SentRequest& request);
inline void PrintTo(const SentRequest& request, std::ostream* out) { *out << describe(request); }
inline std::string caseOfRequest(const testing::TestParamInfo<SentRequest>& info) {
    return caseOfScreen({describe(info.param), info.index});
}

/// Fixture that finds the requests that screens send, lets them fail as they may on a phone, and reports the faults of the game.
class FaultTrial : public WatchingStage {
protected:
    /// Taps everything on the screen and returns one example of each kind of request that this sends.
    std::vector<SentRequest> requestsOf(const ViewTable::Entry& entry);
    /// Lets the request fail in each way that is possible for it. Returns one line for each fault of the game.
    std::string faultsOf(const SentRequest& request);
    /// Sends the request and lets the server grant it. If the screen is still open, compares it with the same screen after it was opened
    /// again, and returns one line for each difference. Skips scenes, and screens with text fields.
    std::string staleLinesAfter(const SentRequest& request);
    /// Makes a purchase. Returns one line for each amount that the server deducted and the screen did not show, and for each value that
    /// differs between client and server afterwards.
    std::string wrongPricesOf(const SentRequest& request);
    /// Starts a job or a march. Returns one line if its duration on the server is not among those that the screen showed before the last
    /// tap.
    std::string wrongTimeOf(const SentRequest& request);
    /// Returns how often the server receives the request when a player on a slow connection sees no effect and repeats the taps; -1 if the
    /// request cannot be sent.
    int timesHeard(const SentRequest& request);

    /// Plays an alliance officer with running jobs and a march under way, instead of the sample player as it is.
    bool isBusy = false;
    /// If set, this function changes the player on the server before each new game.
    std::function<void(server::PlayerState&)> prepare;
    /// Gives the player bonuses on jobs and marches, and enough resources for larger orders. Use it as `prepare`: if only the client or
    /// only the server applies a bonus, the tests notice it only for a player who has that bonus.
    static void giveBonuses(server::PlayerState& lord);

private:
    /// Kinds of failure. `Refusal`: the server refuses the request. `LostBefore`, `LostAfter`: the connection closes before or after the
    /// server carries out the request. `Background`: the app goes to the background for a moment. `Silence`: a named command gets no reply.
    /// `Oblivion`: the reply comes after the client has stopped waiting for it.
    enum class Trouble { Refusal, LostBefore, LostAfter, Background, Silence, Oblivion };
    struct Target {
        std::string name;
        Point place;
    };
    using Requests = std::vector<std::pair<std::string, int>>;

    // Finding requests, and the taps that lead to them
    bool startAnew();
    void keepBusy();
    /// Goes to the scene of the screen and fulfils its other preconditions.
    bool reachScreen(const std::string& name);
    bool openScreen(const std::string& name);
    bool goThere(const std::string& screen, const std::vector<std::string>& taps);
    Node* front() const;
    std::vector<Target> targets() const;
    std::vector<std::string> placesOnGround() const;
    /// Returns the window position of a target; drags the city or the map first if necessary. Empty if there is no such target.
    std::optional<Point> placeOf(const std::string& name);
    /// Types a word into the text field that was tapped last, unless it already holds an amount.
    void fillField();
    bool tapTarget(const std::string& name);
    /// Returns the price in the dialog or, without one, on the button at this target; "" if there is none.
    std::string priceOnButton(const std::string& name);
    /// Returns the durations that the screen shows.
    std::set<std::string> writtenTimes() const;
    std::vector<std::string> fields() const;
    void explore(const std::string& screen, std::vector<std::string> way, std::set<std::string> known);
    /// Returns the requests that the server has received since `before`, except those that the client sends without a tap, and reports for
    /// statistics.
    Requests newRequests(const Counts& before) const;
    /// Adds the new requests to `m_found`. True if there are any.
    bool noteRequests(const Counts& before, const std::string& screen, const std::vector<std::string>& taps);

    // Failures of a request
    using Chain = std::vector<Trouble>;
    static std::vector<Chain> chainsFor(const SentRequest& request);
    std::string faultsOf(const SentRequest& request, const Chain& chain);
    /// Leads to the state before the last tap. Uses the screen that is still open, if possible.
    bool goBefore(const SentRequest& request);
    /// Sends the request, lets it fail in this way and notes the game's faults. False only if the last tap does not send it.
    bool meet(const SentRequest& request, Trouble trouble);
    /// Whether the last tap is on a text field. Filling it in sends the request.
    bool isSentByTyping(const SentRequest& request) const;
    void send(const SentRequest& request);
    /// Notes a visible spinner, and each of `buttons` that is still disabled.
    void noteWaiting(Trouble trouble, const std::vector<Weak<Button>>& buttons);
    /// Notes each line of `faults` as a fault.
    void note(Trouble trouble, const std::string& faults);
    /// Runs the game for this long and returns the hints, floating texts and questions that it shows meanwhile.
    std::set<std::string> listen(float seconds);
    /// Presses the back key until only the city is open or the game has ended; false if that fails.
    bool leadsHome();

    std::vector<SentRequest> m_found;
    std::string m_faults;
    /// Whether the last tap sent only the tested request.
    bool m_isAlone = true;
    /// The texts that the game showed after requests that were not carried out. A text that also appears on success is a fault: it claimed
    /// a success.
    std::map<std::string, Trouble> m_words;
    Weak<Node> m_view, m_screen, m_lastFront;
    /// Whether the tested screen is a scene, such as the city, not a screen above it.
    bool m_isGround = false;
};

}
