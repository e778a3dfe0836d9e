// Invitations, the friends' gold mine and the reward for a post. The first neighbour stands in for every friend who plays the game.
#include "DseInit.pb.h"
#include "engine/base/Dictionary.h"
#include "server/Commands.h"
#include "server/Constants.h"
#include "server/Hooks.h"
#include "server/JsonObject.h"
#include "server/Neighbours.h"
#include "server/Refusal.h"
#include "server/Session.h"
#include "server/facebook/Social.pb.h"
#include "server/world/Land.h"
#include "server/worldTime.h"

namespace server {

namespace {
using engine::Dictionary;

// Answers requests about invitations, the gold mine and posts, and keeps the progress in the
// player's kept::Social, which handlers reach through socialOf. An inviter is accepted once, by
// code or by request, and both ways end in acceptFriend. In the mine, work starts a round by
// setting the end of the rest, and dig pays when no digging is recorded since the start of that
// round. One-time and daily rewards are guarded by a flag and by the number of the day.
constexpr int wrongCode = 105077, bindingGold = 200, digGold = 20, feedSilver = 1000, silver = 4;
constexpr int digTime = 600, restTime = 3600, miners = 3;
constexpr size_t codeLength = 6;

kept::Social& socialOf(Session& session) { return session.player().of<kept::Social>(); }

std::string codeOf(const PlayerState& player) {
    // "V" and the last five characters of the user id: "1234567" gives "V34567". The minimum keeps
    // the start within the string when the id is shorter; the code is then shorter too.
    return "V" + player.uid.substr(player.uid.size() - std::min(player.uid.size(), codeLength - 1));
}

JsonObject inviterOf(Session& session) {
    const ExLiteUser inviter = neighbour(socialOf(session).inviter());
    return {{"uid", inviter.userid()}, {"name", inviter.nickname()}, {"server", 1}};
}

std::string tellInvitations(Session& session, Dictionary*) {
    JsonObject answer = socialOf(session).has_inviter() ? inviterOf(session) : JsonObject();
    return answer.add("inviteCount", 2);
}

std::string acceptFriend(Session& session, Dictionary*) {
    if (socialOf(session).has_inviter()) return Command::refusal(wrongCode);
    // Only the user id is stored; inviterOf looks up the name when it is needed.
    socialOf(session).set_inviter(neighbours(1).front());
    return inviterOf(session);
}

std::string acceptCode(Session& session, Dictionary* params) {
    const std::string code = params->stringForKey("code");
    // Only the length is checked, and that the code isn't the player's own. Any other code of six
    // characters brings the same inviter.
    return code.size() == codeLength && code != codeOf(session.player()) ? acceptFriend(session, params) : Command::refusal(wrongCode);
}

std::string payForBinding(Session& session, Dictionary*) {
    // Pays once. Later calls add nothing, but get the same kind of answer with the present gold.
    if (!socialOf(session).has_binding_gold()) session.player().gold += bindingGold;
    socialOf(session).set_has_binding_gold(true);
    return JsonObject{{"gold", session.player().gold}, {"goldReward", bindingGold}};
}

/// Puts the player to work in the gold mine, unless he is still resting, and returns its state. Two friends are always at work there, so he
/// takes the third and last place.
std::string work(Session& session, Dictionary*) {
    kept::Social& social = socialOf(session);
    // help_time is the end of the rest, so the round began restTime earlier. Calls during the rest
    // change nothing.
    if (social.help_time() <= worldTime()) social.set_help_time(worldTime() + restTime);
    // Has dug if the digging ends after the round began. A round begun at 1000 has help_time 4600;
    // digging at 1100 sets dig_end to 1700, which is later than 1000, so 3 - 1 = 2 miners are
    // reported.
    const bool hasDug = social.dig_end() > social.help_time() - restTime;
    return JsonObject{{"helpTime", social.help_time() * 1000LL}, {"miner", miners - hasDug}, {"helpInfo", hasDug ? "" : "0"}};
}

std::string dig(Session& session, Dictionary*) {
    kept::Social& social = socialOf(session);
    // The opposite of hasDug in work. Without it, each repeated request would pay again.
    if (social.dig_end() <= social.help_time() - restTime) {
        social.set_dig_end(worldTime() + digTime);
        session.player().gold += digGold;
    }
    return JsonObject{{"gold", session.player().gold}, {"miner", 0}, {"mineTime", social.dig_end()}};
}

/// Rewards a post, but only the first one of a day.
std::string payForPost(Session& session, Dictionary*) {
    // Whole days, by integer division, so the limit ends at midnight of the world's clock and not
    // 24 hours after the last post.
    const int today = worldTime() / day;
    if (socialOf(session).post_day() == today) return Command::refusal(NotNow);
    socialOf(session).set_post_day(today);
    return JsonObject{{"MONEY", session.player().resources[silver] += feedSilver}};
}

// Built from the same constant that payForBinding pays, so the two amounts can't differ.
const Constants mine("goldmine_fb", {"1", std::to_string(bindingGold), "1", "10"});
// Uses the same function as acceptCode, so the code shown to the player is the one he can't enter
// himself.
const OnLogIn ownCode([](Session& session, DseInit& state) { state.set_invicode(codeOf(session.player())); });
const Command invitations("invite.info", tellInvitations);
const Command byCode("invite.accept", acceptCode);
const Command byRequest("invite.fbId.accept", acceptFriend);
const Command account("user.bind", "{}");
const Command strangers("fbId.confirm", R"({"unknown": "9001"})");
const Command binding("mine.bind", payForBinding);
const Command working("mine.self", work);
const Command digging("mine.dig", dig);
const Command helping("mine.help", "{}");
const Command helpers("mine.help.info", R"({"result": [{"name": "Anna", "time": ${nowMs-600}}, {"name": "Dan", "time": ${nowMs-90000}}]})");
const Command posting("feed.reward", payForPost);
}

}
