// The alliance's research. Donations fill the stars of a level, then an officer starts the research; when it ends, it raises an
// effect.
#include "engine/base/Dictionary.h"
#include "server/Commands.h"
#include "server/Constants.h"
#include "server/JsonObject.h"
#include "server/Refusal.h"
#include "server/Session.h"
#include "server/alliance/Cooperation.h"
#include "server/worldTime.h"

namespace server::alliances {

namespace {
constexpr const char* table = "alliancescience";
// A star of level n takes 200 * (n + 1) progress and the research that follows lasts 300 * (n + 1)
// seconds, so going from level 2 to 3 costs 600 progress a star and 900 seconds.
constexpr int progressOfFirstStar = 200, secondsALevel = 300;

// Each donation adds k2 seconds to the player's pause. Once the pause has reached k6 seconds, he cannot donate until it has ended. One
// gold removes k4 seconds of it. New members can donate after k3 seconds.
const Constants rules("alliance_science", {"0", "600", "0", "60", "0", "7200"});
// The numbers are the k positions described above, counted from one: `PauseOfDonation` reads k2,
// the second entry of `rules`. They are passed to `constant` as they are, so don't renumber them
// from zero.
enum Rule { PauseOfDonation = 2, SecondsForOneGold = 4, LockingPause = 6 };
int rule(Rule which) { return int(constant("alliance_science", which)); }

/// The three sizes of donations. Each is available once the research has reached the star `fromStar`.
constexpr struct Tier {
    // `name` is the prefix of the keys that `offers` builds, `resource` the index into the
    // player's resources, and `resourceName` the key under which `donate` reports what is left of
    // that resource.
    const char *name, *resourceName;
    int resource, amount, honour, progress, fromStar;
} tiers[] = {{"low", "wood", 0, 500, 20, 40, 1}, {"mid", "food", 1, 1500, 60, 100, 1}, {"high", "wood", 0, 4000, 160, 200, 2}};

// Looks the research up without `operator[]`, so merely asking about a research never adds an
// entry. One that nobody has donated to yields a default record.
kept::AllianceResearch progressOf(const kept::Cooperation& state, int id) {
    const auto found = state.research().find(id);
    return found == state.research().end() ? kept::AllianceResearch() : found->second;
}

int neededForStar(const kept::AllianceResearch& research) { return progressOfFirstStar * (research.level() + 1); }

// The last star is never exchanged for a further one: it stays at full progress, and that is the
// state `start` requires. With "donate" at 5, a research is full at star 5 with its whole
// progress, not at star 6.
bool isFull(const kept::AllianceResearch& research, const Row& row) {
    return research.star() == row.number("donate") && research.progress() >= neededForStar(research);
}

// `tellChanges` compares this text with the one sent before, so a field added here also causes a
// push whenever its value changes. "para2" is the effect now and "nextPara2" the effect one level
// higher: a step of 2 at level 3 gives 6 and 8.
JsonObject describe(const kept::Cooperation& state, int id) {
    const kept::AllianceResearch research = progressOf(state, id);
    const Row& row = tables::row(table, id);
    return {{"scienceId", id},
            {"level", research.level()},
            {"star", research.star()},
            {"currentPro", research.progress()},
            {"needPro", neededForStar(research)},
            {"startTime", research.start()},
            {"finishTime", research.finish()},
            {"para1", row.number("effect")},
            {"para2", row.number("step") * research.level()},
            {"nextPara2", row.number("step") * (research.level() + 1)}};
}

// Availability here depends on the star alone. The pause is the same for all tiers, so callers add
// it to the returned object themselves.
JsonObject offers(const kept::AllianceResearch& research) {
    JsonObject options;
    for (const Tier& tier : tiers) {
        const std::string name = tier.name;
        options.add(name + "Res", tier.resource)
            .add(name + "Num", tier.amount)
            .add(name + "Contribute", tier.honour)
            .add(name + "Progress", tier.progress)
            .add(name + "Available", research.star() >= tier.fromStar);
    }
    return options;
}

/// Returns `Granted` if the research exists, is unlocked and has not reached its highest level.
int checkOpen(Session& session, int id) {
    if (!own(session)) return InNone;
    const Row& row = tables::row(table, id);
    if (!row) return NoSuchItem;
    // The condition for unlocking is the sum of the levels of all researches, whichever they are:
    // levels 2 and 3 satisfy "points" of 5.
    int levels = 0;
    for (const auto& [each, research] : cooperation(session).research()) levels += research.level();
    if (levels < row.number("points")) return NeedsOther;
    return progressOf(cooperation(session), id).level() < row.number("max_lv") ? Granted : HighestLevel;
}

// Both parts are needed. A short pause runs without locking, and the flag stays set after a long
// pause has ended, until the next donation computes it anew.
bool isLocked(const kept::Cooperation& state) { return state.is_pause_locking() && state.pause_end() > worldTime(); }

// Progress beyond the need of a star is lost, not carried over: at level 0, 180 + 40 is cut to
// 200, then the star rises by one and progress returns to 0. If that was the last star, progress
// stays at 200 and marks the research as full.
void addProgress(kept::AllianceResearch& research, const Row& row, int progress) {
    research.set_progress(std::min(neededForStar(research), research.progress() + progress));
    if (research.progress() < neededForStar(research) || isFull(research, row)) return;
    research.set_star(research.star() + 1);
    research.set_progress(0);
}

// Commands

std::string listOffers(Session& session, engine::Dictionary* params) {
    if (!own(session)) return Command::refusal(InNone);
    const int id = params->intForKey("scienceId");
    const kept::Cooperation& state = cooperation(session);
    return offers(progressOf(state, id))
        .add("scienceId", id)
        .add("donateAvailable", !isLocked(state))
        .add("donateCDTime", state.pause_end());
}

std::string donate(Session& session, engine::Dictionary* params) {
    const int id = params->intForKey("scienceId"), option = params->intForKey("option");
    if (const int refusal = checkOpen(session, id)) return Command::refusal(refusal);
    // The client counts the tiers from one, the array from zero.
    if (option < 1 || option > int(std::size(tiers))) return Command::refusal(NotNow);
    const Tier& tier = tiers[option - 1];
    const Row& row = tables::row(table, id);
    kept::Cooperation& state = cooperation(session);
    // This creates the entry if it is missing. A refusal below then leaves a default record
    // behind, which `progressOf` treats just like a missing one.
    kept::AllianceResearch& research = (*state.mutable_research())[id];
    // A running research still has its full last star, so `isFull` also refuses donations until
    // `endResearch` has cleared it.
    if (isLocked(state) || isFull(research, row) || research.star() < tier.fromStar) return Command::refusal(NotNow);
    // A reference, so the reply below shows the amount after the payment.
    std::int64_t& stock = session.player().resources[size_t(tier.resource)];
    if (stock < tier.amount) return Command::refusal(TooFewResources);

    stock -= tier.amount;
    addProgress(research, row, tier.progress);
    // The same sum goes to two purses: honour is the player's and pays in `buy`, points are the
    // alliance's and pay in `stock`.
    state.set_honour(state.honour() + tier.honour);
    state.set_points(state.points() + tier.honour);
    // Kept by day, so that `ranking` can add up any period. The day receives the tier's full
    // progress, even if `addProgress` has cut it at the end of a star.
    kept::Donations& today = (*state.mutable_donated())[worldDay()];
    today.set_progress(today.progress() + tier.progress);
    today.set_honour(today.honour() + tier.honour);
    // A pause that is still running is extended, one that is over counts from now: with 300
    // seconds left, a donation makes it 900.
    state.set_pause_end(std::max(worldTime(), state.pause_end()) + rule(PauseOfDonation));
    // Twelve donations within the same second reach 7200 and lock. If time passes between them, a
    // thirteenth can be needed, because only the seconds still left count.
    state.set_is_pause_locking(state.pause_end() - worldTime() >= rule(LockingPause));
    return describe(state, id)
        .add("point", state.honour())
        .add("accPoint", state.honour())
        .add("donateAvailable", !isLocked(state))
        .add("donateCDTime", state.pause_end())
        .add("options", offers(research))
        .add("resource", JsonObject{{tier.resourceName, stock}});
}

std::string clearPause(Session& session, engine::Dictionary*) {
    kept::Cooperation& state = cooperation(session);
    // The price is rounded down but is at least one gold while a pause runs: 1000 seconds cost 16,
    // 30 seconds cost 1, and a pause that is over costs nothing.
    const int left = state.pause_end() - worldTime(), price = left > 0 ? std::max(1, left / rule(SecondsForOneGold)) : 0;
    if (price > session.player().gold) return Command::refusal(TooLittleGold);
    session.player().gold -= price;
    // The locking flag can stay, since `isLocked` also asks for an end in the future.
    state.clear_pause_end();
    return R"({"gold": ${gold}})";
}

std::string start(Session& session, engine::Dictionary* params) {
    const int id = params->intForKey("scienceId");
    if (const int refusal = checkRight(session, "alliancescience")) return Command::refusal(refusal);
    if (const int refusal = checkOpen(session, id)) return Command::refusal(refusal);
    auto& all = *cooperation(session).mutable_research();
    // An alliance researches one thing at a time. The presence of `finish` marks a running
    // research, even when its time is up, until `endResearch` clears it.
    const bool isBusy = std::any_of(all.begin(), all.end(), [](const auto& each) { return each.second.has_finish(); });
    kept::AllianceResearch& research = all[id];
    if (isBusy || !isFull(research, tables::row(table, id))) return Command::refusal(NotNow);
    research.set_start(worldTime());
    research.set_finish(worldTime() + secondsALevel * (research.level() + 1));
    return "{}";
}

// End of research, and pushes

void endResearch(Session& session) {
    // The level must be read before `Clear`, which empties stars, progress and both times. This
    // opens the research to donations again and lets `start` begin another. Nothing is pushed
    // here: `tellChanges` notices the new level by itself.
    for (auto& [id, research] : *cooperation(session).mutable_research()) {
        if (!research.has_finish() || research.finish() > worldTime()) continue;
        const int level = research.level() + 1;
        research.Clear();
        research.set_level(level);
    }
}

/// Pushes the research that has changed; after a log-in or for a new member, all of it and the player's honour.
void tellChanges(Session& session) {
    // Leave before touching `told`; otherwise news would be recorded as sent that the client never
    // received.
    if (!session.isReady()) return;
    const kept::Cooperation& state = cooperation(session);
    kept::ToldResearch& told = session.of<kept::ToldResearch>();
    // Forgetting what was told makes every research below count as news. On leaving an alliance,
    // the memory is emptied too, but nothing is sent.
    if (told.alliance() != state.alliance()) {
        told.Clear();
        told.set_alliance(state.alliance());
        if (state.alliance()) session.pushNamed("push.al.update", JsonObject{{"accPoint", state.honour()}});
    }
    if (!state.alliance()) return;
    for (const auto& [id, row] : tables::rows(table)) {
        const std::string news = describe(state, id);
        // `exchange` stores the new text and returns the former one. For a research not told yet
        // that is an empty string, which differs from any description, so it is pushed.
        if (std::exchange((*told.mutable_news())[id], news) != news) session.pushNamed("push.al.science", news);
    }
}

// Only finished levels count, and researches with the same effect add up: a step of 0.5 at level 4
// and one of 1 at level 2 add 4 to `sum`.
void addEffects(const PlayerState& player, int effect, double& sum) {
    for (const auto& [id, research] : player.of<kept::Cooperation>().research()) {
        const Row& row = tables::row(table, id);
        if (row.number("effect") == effect) sum += row.real("step") * research.level();
    }
}

const Command listing("al.science.fresh", listOffers), donating("al.science.donate", donate);
const Command clearing("al.science.donate.cd", clearPause), starting("al.science.research", start);
const OnTick ending(endResearch);
const OnChange telling(tellChanges);
const OnEffect raising(addEffects);
}

}
