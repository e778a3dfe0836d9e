/*
 * Lets a test queue an event that the server then carries out itself. `letOthersAct` picks a
 * function from `happenings` and puts it into `s_due`; the tick handler `acting` later runs it
 * with the session. Nothing has happened yet when `letOthersAct` returns, and the returned text
 * names the choice, not its outcome.
 */
#include "tests/support/letOthersAct.h"

#include "server/Neighbours.h"
#include "server/Session.h"
#include "server/alliance/Alliances.h"
#include "server/alliance/Cooperation.h"
#include "server/mail/Mail.h"
#include "server/world/Marches.h"
#include "server/worldTime.h"

namespace game {

namespace {
using namespace server;

/// Events that the server will cause at its next tick.
std::vector<void (*)(Session&)> s_due;

const OnTick acting([](Session& session) {
    // Empties the queue before the first event runs, so that each entry runs once and one added
    // meanwhile waits for the next tick.
    for (const auto act : std::exchange(s_due, {})) act(session);
});

void sendLetter(Session& session) {
    const auto lords = neighbours(20);
    // The writer changes with the time: at 1007, a list of 20 lords gives index 7. The list must
    // not be empty.
    const std::string& writer = lords[size_t(worldTime()) % lords.size()];
    ExMail letter = letterFrom(writer);
    addLine(letter, writer, "Is your wood for sale?");
    deliverMail(session, letter);
}

void sendGift(Session& session) {
    constexpr int title = 105903, message = 105904;
    ExMail notice = noticeOf(title, message);
    attachItems(notice, "200203;2");
    deliverMail(session, notice);
}

/// Starts a raid, unless one is already on its way.
void raid(Session& session) {
    const auto& marches = session.player().of<kept::Marches>().march();
    const auto isRaid = [](const kept::March& march) { return march.wire().matchgroup() == StrangersMarch; };
    if (std::none_of(marches.begin(), marches.end(), isRaid)) orderRaid(session.player());
}

/// Lets the members and applicants of alliances act at once, instead of after their usual pause.
void cooperate(Session& session) {
    using namespace server::alliances;
    if (kept::Alliance* alliance = own(session)) {
        alliance->set_lastapplication(0);
        kept::Cooperation& state = cooperation(session);
        state.set_next_request(0);
        // Brings a future war forward to the present, but leaves a time that has already passed as
        // it is.
        state.set_next_war(std::min(state.next_war(), worldTime()));
        for (ExAlnHelp& request : *state.mutable_requests()) request.set_applytm(request.applytm() - 60);
    } else {
        // Without an alliance of the player's own, the applicants of every alliance get the
        // earliest start of their wait instead.
        for (kept::Alliance& each : *session.realm().of<kept::Alliances>().mutable_all())
            for (kept::Candidate& applicant : *each.mutable_applicants()) applicant.set_since(0);
    }
}

const struct {
    const char* name;
    void (*act)(Session&);
} happenings[] = {{"a letter comes", sendLetter}, {"a gift comes", sendGift}, {"a raid sets out", raid}, {"the alliance stirs", cooperate}};
}

std::string letOthersAct(unsigned choice) {
    // The length of the array is the divisor, so a new entry changes what a given number selects.
    // With four entries, 6 starts a raid.
    const auto& happening = happenings[choice % std::size(happenings)];
    s_due.push_back(happening.act);
    return happening.name;
}

}
