#include "Classes/Ext/CCCommonUtils.h"
#include "Classes/Ext/NumberText.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/app/shell/FBUtilies.h"
#include "Classes/command/events/FeedRewardCommand.h"
#include "Classes/controller/events/ActivityController.h"
#include "Classes/model/GlobalData.h"
#include "Classes/model/PlayerInfo.h"
#include "Classes/model/store/GoldExchangeItem.h"

// Advertised offers, posts to the social network, and the reward for starting the game through a link.

namespace game {

namespace {
/// Returns true only for the first call with this day. The day is stored on the device.
bool markDay(const std::string& day) {
    constexpr const char* key = "recharge.actv.tomorrow.time.mark";
    if (defaults()->getStringForKey(key) == day) return false;
    defaults()->setStringForKey(key, day);
    return true;
}

bool holds(const std::string& link, const char* word) { return link.find(word) != std::string::npos; }

/// Returns the text after `open`, up to `close` or to the end.
std::string between(const std::string& link, const std::string& open, const char* close) {
    const std::size_t start = link.find(open);
    if (start == std::string::npos) return "";
    const std::string rest = link.substr(start + open.size());
    return rest.substr(0, rest.find(close));
}
}

bool ActivityController::showMonthCard() {
    const std::string day = CC_ITOA(data()->tomorrowTime);
    if (data()->tomorrowTime < data()->getTimeStamp()) data()->tomorrowTime += secondsPerDay;
    // Advertise the monthly card at the first start of the day in kingdoms with an odd number, and at the second start in the others.
    if (data()->playerInfo.serverId % 2 != 0) {
        if (m_monthCardShown) return true;
        m_monthCardShown = markDay(day);
        defaults()->flush();
        return m_monthCardShown;
    }
    if (!markDay(day)) return defaults()->getIntegerForKey("day_load_count") == 2;
    defaults()->setIntegerForKey("day_load_count", 1);
    defaults()->flush();
    return false;
}

std::string ActivityController::getPayIdToPopup() const {
    const GoldExchangeItem* offer = GoldExchangeItem::find(data()->popupId);
    if (!offer) return "";
    // A player whose monthly card is still valid can buy another one in the store, but gets no advertisement for it.
    const bool isWanted =
        offer->isMonthCard() ? offer->monthcardend <= now() : offer->isLimited() && offer->end > now() && offer->canbuycode == 0;
    return isWanted ? offer->id : "";
}

std::string ActivityController::getMonthCardId() const {
    for (const auto& [id, offer] : data()->exchangeItems)
        if (offer->isMonthCard()) return id;
    return "";
}

bool ActivityController::ifExchangeGoldValid(const std::string& id) const {
    const GoldExchangeItem* offer = GoldExchangeItem::find(id);
    if (!offer) return false;
    const GoldExchangeItem* before = GoldExchangeItem::find(offer->beforePayId);
    return offer->beforePayId.empty() || (before && before->bought);
}

void ActivityController::facebookPostMethod(const std::string& kind, const Array* arguments) {
    const auto found = data()->fbShares.find(kind);
    if (!FBUtilies::fbIsLogin() || found == data()->fbShares.end()) return;
    const Dictionary* share = found->second;
    const std::string key = kind == "wishing_five" || kind == "wishing_ten" ? "facebookWishingTimeRecord" : kind + "_ShareDataTime";
    const std::string permission = share->stringForKey("permissions");
    const int lastPost = defaults()->getIntegerForKey(key);
    if (share->intForKey("ON") != 1 || (!permission.empty() && !FBUtilies::fbHasGranted(permission))) return;
    if (lastPost != 0 && lastPost + share->longForKey("Limit") >= now()) return;
    defaults()->setStringForKey(key, std::to_string(now()));
    defaults()->flush();

    const std::string objectType = share->stringForKey("object_type");
    std::string object = share->stringForKey("object");
    if (objectType.empty() || object.empty()) return;
    for (unsigned i = 0; arguments && i < arguments->count(); ++i)
        if (const String* argument = arguments->at<String>(i))
            CCCommonUtils::StringReplace(object, "{" + std::to_string(i) + "}", argument->text());
    FBUtilies::fbPostMethod(share->stringForKey("method"), objectType, object, "", "", share->stringForKey("ref"));
}

void ActivityController::rewardRecordHandle() {
    std::string link = defaults()->getStringForKey("fbAPPLink");
    if (link.empty()) link = defaults()->getStringForKey("iso_fbAPPLink");
    if (link.empty()) return;
    const bool isRequest = holds(link, "request_ids");
    if (isRequest)
        (new FeedRewardCommand(between(link, "request_ids=", "&ref"), FeedRewardCommand::Request))->sendAndRelease();
    else if (holds(link, "feed_key"))
        (new FeedRewardCommand(between(link, "feed_key=", "_feed"), FeedRewardCommand::Feed))->sendAndRelease();
    if (holds(link, "askfor")) isAskedFor = true;
    FBUtilies::appEventFBEntrance(isRequest ? "request" : "feed");
    for (const char* key : {"fbAPPLink", "iso_fbAPPLink"}) defaults()->setStringForKey(key, "");
    defaults()->flush();
}

}
