#pragma once

#include <optional>

#include "Classes/app/ViewTable.h"
#include "tests/support/WatchingStage.h"
#include "tests/support/screenNames.h"

namespace game {

/// One request that a screen sends, and the way there: the entry of the view table, then what is tapped, by the text that it
/// bears or else its place ("at 320,426"). A field that is tapped gets a word. Without taps, opening the screen sends it.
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

/// Finds the requests that screens send, meets them with what goes wrong on a phone, and tells what is wrong afterwards.
class FaultTrial : public WatchingStage {
protected:
    /// Taps all over the screen. One for each kind of request.
    std::vector<SentRequest> requestsOf(const ViewTable::Entry& entry);
    /// One line for each fault of the game.
    std::string faultsOf(const SentRequest& request);
    /// Takes the way and pays; one line for each amount that is gone at the server and did not stand on the screen, and for what the
    /// game reckons otherwise afterwards.
    std::string wrongPricesOf(const SentRequest& request);
    /// Starts a job or a march. Returns one line if it takes another time at the server than the screen said before the last tap.
    std::string wrongTimeOf(const SentRequest& request);
    /// How often the server hears it from a player on a slow link who sees nothing happen, and takes the same way again; -1 when he
    /// does not come to send it.
    int timesHeard(const SentRequest& request);

    /// An officer of an alliance with jobs under way and a march out, in place of the sample player.
    bool isBusy = false;
    /// Changes the player before each log-in.
    std::function<void(server::PlayerState&)> prepare;
    /// For `prepare`: gives the player every bonus on jobs and marches, and enough resources for larger orders. A bonus that one side
    /// forgets shows only when the player has it.
    static void giveBonuses(server::PlayerState& lord);

private:
    enum class Trouble { Refusal, LostBefore, LostAfter, Background, Silence, Oblivion };
    struct Target {
        std::string name;
        Point place;
    };
    using Requests = std::vector<std::pair<std::string, int>>;

    // The way to a request
    bool startAnew();
    void keepBusy();
    /// To where it can be opened.
    bool reachScreen(const std::string& name);
    bool openScreen(const std::string& name);
    bool goThere(const std::string& screen, const std::vector<std::string>& taps);
    Node* front() const;
    std::vector<Target> targets() const;
    std::vector<std::string> placesOnGround() const;
    /// Drags the ground until it is in view.
    std::optional<Point> placeOf(const std::string& name);
    /// A word into the field that was tapped last.
    void fillField();
    bool tapTarget(const std::string& name);
    /// The number on the button that a tap on this target presses; "" if it bears none.
    std::string priceOnButton(const std::string& name);
    /// The durations on the screen.
    std::set<std::string> writtenTimes() const;
    std::vector<std::string> fields() const;
    void explore(const std::string& screen, std::vector<std::string> way, std::set<std::string> known);
    /// What has come in since, but for what comes by itself.
    Requests newRequests(const Counts& before) const;
    /// Adds them to those found. True when there are any.
    bool noteRequests(const Counts& before, const std::string& screen, const std::vector<std::string>& taps);

    // What becomes of it
    using Chain = std::vector<Trouble>;
    static std::vector<Chain> chainsFor(const SentRequest& request);
    std::string faultsOf(const SentRequest& request, const Chain& chain);
    /// To where its last tap can be done, through what is open already.
    bool goBefore(const SentRequest& request);
    /// False when the last tap sends nothing.
    bool meet(const SentRequest& request, Trouble trouble);
    void send(const SentRequest& request);
    /// What still waits, and those of the buttons that are off.
    void noteWaiting(Trouble trouble, const std::vector<Weak<Button>>& buttons);
    /// Each line is a fault.
    void note(Trouble trouble, const std::string& faults);
    /// Lets the game run, and gives what it says to the player meanwhile.
    std::set<std::string> listen(float seconds);
    /// Whether the back key does.
    bool leadsHome();

    std::vector<SentRequest> m_found;
    std::string m_faults;
    /// The latest tap has sent nothing else.
    bool m_isAlone = true;
    /// What was said although nothing was granted.
    std::map<std::string, Trouble> m_words;
    Weak<Node> m_view, m_screen, m_lastFront;
    /// It is the city or the world map, not a screen over them.
    bool m_isGround = false;
};

}
