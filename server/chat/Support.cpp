/*
 * Answers requests about questions to support and about moderators, largely with fixed texts.
 * `support` keeps a player's questions in `kept::Questions` and needs no timer: each request first
 * answers the questions whose delay has passed, and only then lists them or adds a new one. The
 * commands below it return constant JSON or describe lords taken from `Neighbours.h`.
 */
#include "Classes/model/pictureNames.h"
#include "Classes/net/operations.h"
#include "engine/base/Dictionary.h"
#include "server/Answers.h"
#include "server/Commands.h"
#include "server/German.h"
#include "server/Hooks.h"
#include "server/JsonObject.h"
#include "server/Neighbours.h"
#include "server/Session.h"
#include "server/chat/Chat.h"
#include "server/chat/Chat.pb.h"
#include "server/worldTime.h"

// The game masters, who give the same answer to every question, and samples for the pages of moderators and testers.

namespace server {
namespace {

// A question only moves forward through these states.
enum State { Waiting = 0, Answered = 1, Seen = 2 };
constexpr int answerDelay = 5;
/// The `ret` of `DseGMMail` for success. Most other replies report success by 0.
constexpr int done = 1;
constexpr int noSuchLord = 3601;

// The time of the first line written to a question also decides when `support` answers it.
void write(GMMailDialog& question, QuestionWriter writer, const std::string& words) {
    GMMailOne& line = *question.add_chat();
    line.set_from(writer);
    line.set_time(worldTime());
    line.set_content(words);
}

int support(Session& session, const DceGMMail& request, DseGMMail& reply) {
    auto& asked = *session.player().of<kept::Questions>().mutable_asked();
    *reply.mutable_back() = request;
    reply.set_ret(done);
    for (GMMailDialog& question : asked) {
        // Stands before the answering step, so a question that is answered during this very
        // request stays `Answered` until it is read again.
        if (request.type() == op::support::Read && question.id() == request.id() && question.state() == Answered) question.set_state(Seen);
        // Relies on each question having a first line, which `Ask` writes as soon as it adds one.
        // A question from 1000 is answered with the time 1005, even if the next request only comes
        // at 1600.
        const int answerTime = question.chat(0).time() + answerDelay;
        if (question.state() != Waiting || answerTime > worldTime()) continue;
        const AtTime moment(answerTime);
        write(question, GameMaster, "Thank you for writing. We have looked into it, and all is well with your city.");
        question.set_state(Answered);
    }
    if (request.type() == op::support::List) *reply.mutable_list() = asked;
    if (request.type() == op::support::Ask) {
        GMMailDialog& question = *asked.Add();
        // The new question is already counted, so the first id is 1. Ids stay unique because
        // questions are never removed here.
        question.set_id(asked.size());
        question.set_title(request.title());
        question.set_state(Waiting);
        write(question, Asker, request.content());
    }
    return 0;
}

// Name, picture and level are those of the lord; the other values are the same for everyone.
JsonObject describe(const std::string& uid) {
    const ExLiteUser lord = neighbour(uid);
    return {{"uid", uid},
            {"name", lord.nickname()},
            {"pic", game::portraitName(lord.pic())},
            {"level", lord.level()},
            {"exp", 900},
            {"maxExp", 2400},
            {"serverId", 1}};
}

const Answers<DceGMMail, DseGMMail> supporting(support);

const Command suggestion("suggestion.make", "{}");
constexpr const char* questions = R"({"version": "1.0", "name": "", "serverId": "1", "endTime": ${nowMs+86400}, "suggestion": [
    {"index": "1", "content": "What did you like best in your first hour?", "suggestion": "The builders."},
    {"index": "2", "content": "Was there a moment at which you did not know what to do next?", "suggestion": ""}]})";
// Chosen at each request, because the language depends on the session.
const Command questionnaire("suggestion.get",
                            [](Session& session, engine::Dictionary*) { return speaksGerman(session) ? inGerman(questions) : questions; });

const Command salary("mod.get.gold.info", R"({"lastModGoldGetTime": ${now}, "modGoldGetTimeInterval": 86400000, "modGoldAmount": 500})");
const Command candidate("mod.search.user", [](Session&, engine::Dictionary* params) {
    const std::string uid = neighbourNamed(params->stringForKey("name"));
    return uid.empty() ? Command::refusal(noSuchLord) : describe(uid);
});
const Command appointment("mod.set", R"({"remain": 2})");
// `front()` needs `neighbours(1)` to return at least one lord; the same holds for `mod.choose`
// below.
const Command moderators("mod.search.mod", [](Session&, engine::Dictionary*) {
    return JsonObject{{"result", JsonList{describe(neighbours(1).front())}}};
});
const Command languages("modlang.list.get",
                        R"({"langlist": [{"lang": "en"}, {"lang": "de"}, {"lang": "fr"}, {"lang": "ja"}, {"lang": "ar"}]})");
const Command contact("mod.choose", [](Session&, engine::Dictionary*) {
    const ExLiteUser moderator = neighbour(neighbours(1).front());
    return JsonObject{{"lang", "en"}, {"name", moderator.nickname()}, {"uid", moderator.userid()}};
});

}
}
