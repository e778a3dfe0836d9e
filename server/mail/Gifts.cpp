// Items that the player sends to other lords with a letter.

#include <algorithm>

#include "Classes/model/store/ItemIds.h"
#include "engine/base/Dictionary.h"
#include "server/Commands.h"
#include "server/JsonObject.h"
#include "server/Refusal.h"
#include "server/Session.h"
#include "server/Tables.h"
#include "server/alliance/Alliances.h"
#include "server/mail/Mail.h"

namespace server {

namespace {
bool isWrapping(int itemId) {
    using namespace game::itemIds;
    return itemId == giftBox || itemId == friendsGift || itemId == allianceGift;
}

// Takes items out of the player's stock, or changes nothing and returns false if he holds too few.
// The count is compared in 64 bits before it is narrowed, so a large product from the caller
// cannot wrap round and pass.
bool spend(PlayerState& player, int itemId, std::int64_t count) {
    const auto held = player.items.find(itemId);
    if (held == player.items.end() || held->second < count) return false;
    held->second -= int(count);
    return true;
}

std::string sendGift(Session& session, engine::Dictionary* params) {
    PlayerState& player = session.player();
    auto& players = session.realm().players;
    const int wrapping = params->intForKey("consum_item"), gift = params->intForKey("gift_item");
    // A count below one becomes one. A negative count would otherwise add to the sender's stock
    // when it is subtracted.
    const std::int64_t countForEach = std::max(1, params->intForKey("gift_count"));
    std::vector<std::string> recipients = split(params->stringForKey("uids"), ',');
    if (recipients.empty()) recipients = {alliances::uidOfLordNamed(session.realm(), params->stringForKey("name"))};

    // In the table "goods", `is_gift` is 1 for items that may not be given away.
    if (!isWrapping(wrapping) || tables::row("goods", gift).number("is_gift") == 1) return Command::refusal(NotNow);
    // One wrapping serves the whole letter, while the gifts are multiplied: 3 recipients at 5 each
    // cost 1 wrapping and 15 gifts.
    if (!spend(player, wrapping, 1) || !spend(player, gift, countForEach * std::int64_t(recipients.size())))
        return Command::refusal(NoSuchItem);
    // Declared outside the loop because the reply names the conversation and lord of the last
    // recipient.
    ExMail letter;
    for (const std::string& uid : recipients) {
        letter = letterFrom(alliances::lordWithId(session.realm(), uid));
        if (const int refusal = sendLetter(session, letter, params->stringForKey("contents"))) return Command::refusal(refusal);
        // Only players have a stock to add to. A neighbour gets just the letter.
        if (const auto other = players.find(uid); other != players.end()) other->second.items[gift] += int(countForEach);
    }
    return JsonObject{{"uid", std::to_string(letter.id())}, {"toUid", letter.senderid()}, {"remainCount", player.items[gift]}};
}

const Command giving("mail.gift.send", sendGift);
}

}
