// Gift codes, and the notice that a head picture has been uploaded.
#include <algorithm>

#include "ExMailData.pb.h"
#include "engine/base/Dictionary.h"
#include "server/Commands.h"
#include "server/JsonObject.h"
#include "server/Session.h"
#include "server/account/GiftCodes.pb.h"
#include "server/mail/Mail.h"

namespace server {

namespace {
enum Outcome { Redeemed, Unknown, Used, RunOut };
constexpr int giftTitle = 101272, giftMessage = 101274, giftGold = 200;

Outcome redeem(Session& session, const std::string& code) {
    if (code == "HARVEST") return RunOut;
    if (code != "WELCOME") return Unknown;
    kept::GiftCodes& codes = session.player().of<kept::GiftCodes>();
    if (std::count(codes.redeemed().begin(), codes.redeemed().end(), code)) return Used;
    codes.add_redeemed(code);
    ExMail gift = noticeOf(giftTitle, giftMessage);
    gift.mutable_reward()->add_money(giftGold);
    deliverMail(session, gift);
    return Redeemed;
}

std::string answerCode(Session& session, engine::Dictionary* params) {
    std::string code = params->stringForKey("code");
    // Remove spaces: keyboards with word completion add one at the end.
    code.erase(std::remove(code.begin(), code.end(), ' '), code.end());
    std::transform(code.begin(), code.end(), code.begin(), [](unsigned char letter) { return char(std::toupper(letter)); });
    return JsonObject{{"result", int(redeem(session, code))}};
}

const Command redeeming("activation.code", answerCode);
/// An uploaded head picture waits for a review, which the local server never completes.
const Command uploaded("user.update.picVer", R"({"picVer": 2000001})");
}

}
