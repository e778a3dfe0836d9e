#include "server/store/Purchases.h"

#include <algorithm>

#include "Classes/engine.h"
#include "DseInit.pb.h"
#include "DsePayPush.pb.h"
#include "server/Commands.h"
#include "server/Downloads.h"
#include "server/Hooks.h"
#include "server/JsonObject.h"
#include "server/Session.h"
#include "server/Tables.h"
#include "server/mail/Mail.h"
#include "server/store/Purchases.pb.h"
#include "server/store/Repay.h"
#include "server/worldTime.h"

// Packs that players buy for money. Every receipt is accepted without a check, but each order only once. The contents arrive by
// mail.

namespace server {

namespace {
enum Type { Plain = 1, Highlighted, Limited, MonthCard };
enum Limit { Unlimited, Once };
constexpr int offerSeconds = 3 * day, cardDays = 30, fenPerCent = 6;
constexpr int purchaseNotice = 2, receiptTitle = 103260, receiptText = 103261, cardText = 103262;

struct Pack {
    int id;
    Type type;
    const char* product;
    int gold, bonus, cents;
    const char* picture;
    int name;
    Limit limit = Unlimited;
    int listCents = 0, percent = 0, before = 0;
    const char* items = "";
};

const Pack packs[] = {
    {9000, Highlighted, "gold_first", 400, 400, 199, "2", 103250, Once},
    {9001, Plain, "gold_6", 200, 0, 99, "1", 103251},
    {9002, Plain, "gold_1", 1000, 100, 499, "2", 103251},
    {9003, Plain, "gold_2", 2000, 300, 999, "3", 103251},
    {9004, Plain, "gold_3", 4000, 800, 1999, "4", 103251},
    {9005, Plain, "gold_4", 10000, 2500, 4999, "5", 103251},
    {9006, Plain, "gold_5", 20000, 6000, 9999, "6", 103251},
    {9101, Limited, "offer_builder", 1200, 0, 499, "new_recharge", 103252, Once, 1999, 400, 0,
     "200302;5|200312;5|200351;2|200401;1|200203;10"},
    {9102, Limited, "offer_war", 2600, 0, 999, "throne", 103253, Once, 4999, 500, 9101, "200261;5|200415;2|200411;2|200502;1"},
    {9201, MonthCard, "card_month", 150, 0, 999, "month", 103254, Unlimited, 0, 225, 0, "200363;1"},
};

/// Pack whose panel is drawn by a downloaded script. It is offered only while the server offers downloads.
const Pack harvest = {9103, Limited, "offer_harvest", 1500, 0, 499, "harvest", 103255, Once, 1499, 300, 0, "200302;10|200312;10"};

/// Converts a price from cents to hundredths of a yuan; 0 stays 0. Prices end in 99 cents: the added cent makes the result whole yuan.
int fenOf(int cents) { return cents ? (cents + 1) * fenPerCent : 0; }

int timesBought(const kept::Purchases& purchases, int packId) {
    const auto found = purchases.bought().find(packId);
    return found == purchases.bought().end() ? 0 : found->second;
}

bool isSoldOut(const kept::Purchases& purchases, const Pack& pack) { return pack.limit == Once && timesBought(purchases, pack.id) > 0; }

/// Returns the start of the present period of limited offers. All of them start again when it ends.
int offerStart() { return worldTime() - worldTime() % offerSeconds; }

void describe(const Pack& pack, const kept::Purchases& purchases, ExPay& offer) {
    offer.set_id(pack.id);
    offer.set_type(pack.type);
    offer.set_marketname(pack.product);
    offer.set_name(pack.name);
    offer.set_popup_image(pack.picture);
    offer.set_gold(pack.gold);
    offer.set_gold_ext(pack.bonus);
    offer.set_item(pack.items);
    offer.set_percent(pack.percent);
    offer.set_pay_dollar(pack.cents);
    offer.set_ori_dollar(pack.listCents);
    offer.set_pay_rmb(fenOf(pack.cents));
    offer.set_ori_rmb(fenOf(pack.listCents));
    offer.set_condition("1|1|99");
    offer.set_limit(pack.limit);
    offer.set_before(pack.before);
    offer.set_cnttotal(timesBought(purchases, pack.id));
    offer.set_canbuycode(isSoldOut(purchases, pack));
    if (pack.type == MonthCard) offer.set_endtime(purchases.cardend());
    if (pack.type != Limited) return;
    offer.set_start(offerStart());
    offer.set_duration(offerSeconds);
}

/// Returns the offer to advertise: `harvest` while it is available, or else the first limited offer that the player has not
/// bought, or else the monthly card. Null if nothing is advertised.
const Pack* advertised(Session& session) {
    if (downloads::areOffered() && !isSoldOut(session.player().of<kept::Purchases>(), harvest)) return &harvest;
    if (!session.realm().of<kept::Advertising>().ison()) return nullptr;
    for (const Pack& pack : packs)
        if (pack.type >= Limited && !isSoldOut(session.player().of<kept::Purchases>(), pack)) return &pack;
    return nullptr;
}

/// Schedules the offer of `harvest` for a little later: the list of offers that the client has just been sent replaces all others.
void planHarvest(Session& session) {
    constexpr int delay = 2;
    if (downloads::areOffered()) session.of<kept::ComingOffer>().set_due(worldTime() + delay);
}

/// Sends the offer of `harvest` as a named push. The client needs the checksum ("md5") of the script that draws the pack's panel, and
/// `DsePayPush` has no field for it.
void offerHarvest(Session& session) {
    kept::ComingOffer& coming = session.of<kept::ComingOffer>();
    if (!coming.has_due() || coming.due() > worldTime()) return;
    coming.clear_due();
    if (isSoldOut(session.player().of<kept::Purchases>(), harvest)) return;
    const JsonObject offer{{"id", harvest.id},
                           {"type", int(harvest.type)},
                           {"nameId", harvest.name},
                           {"product_id", harvest.product},
                           {"popup_image", harvest.picture},
                           {"md5", "1"},
                           {"gold_doller_num", harvest.gold},
                           {"item", harvest.items},
                           {"percent", harvest.percent},
                           {"dollar", engine::text::format("%.2f", harvest.cents / 100.0)},
                           {"pay_dollar", harvest.cents},
                           {"ori_dollar", harvest.listCents},
                           {"pay_rmb", fenOf(harvest.cents)},
                           {"ori_rmb", fenOf(harvest.listCents)},
                           {"limitType", int(harvest.limit)},
                           {"showCondition", "1|1|99"},
                           {"start", offerStart()},
                           {"end", offerStart() + offerSeconds}};
    session.pushNamed("exchange.new", JsonObject{{"exchange", JsonList{offer}}});
}

void logIn(Session& session, DseInit& init) {
    const kept::Purchases& purchases = session.player().of<kept::Purchases>();
    for (const Pack& pack : packs) describe(pack, purchases, *init.add_pay());
    init.set_paytotal(purchases.cents());
    session.of<kept::ToldOffers>().set_start(offerStart());
    if (const Pack* pack = advertised(session)) {
        init.mutable_popup()->set_type(pack->type);
        init.mutable_popup()->set_id(pack->id);
    }
}

void pushOffers(Session& session) {
    DsePayPush push;
    for (const Pack& pack : packs) describe(pack, session.player().of<kept::Purchases>(), *push.add_pay());
    if (const Pack* pack = advertised(session)) push.set_id(pack->id);
    session.pushAfter(push);
    // A client that is still loading its state misses this push, so let `renewOffers` repeat it.
    session.of<kept::ToldOffers>().set_start(session.isReady() ? offerStart() : 0);
    planHarvest(session);
}

/// Sends the next limited offers when a period has ended, because clients then remove the old ones.
void renewOffers(Session& session) {
    if (session.isReady() && session.of<kept::ToldOffers>().start() != offerStart()) pushOffers(session);
}

ExMail goldMail(const Pack& pack, int textId) {
    ExMail mail = noticeOf(receiptTitle, textId);
    mail.set_subtype(purchaseNotice);
    mail.set_payid(pack.id);
    mail.mutable_reward()->add_money(pack.gold + pack.bonus);
    return mail;
}

void deliver(Session& session, const Pack& pack) {
    kept::Purchases& purchases = session.player().of<kept::Purchases>();
    ++(*purchases.mutable_bought())[pack.id];
    purchases.set_cents(purchases.cents() + pack.cents);
    if (pack.type == MonthCard) {
        purchases.set_cardend(std::max(purchases.cardend(), worldTime()) + cardDays * day);
        purchases.set_cardday(worldTime() / day);
    }
    ExMail mail = goldMail(pack, receiptText);
    attachItems(mail, pack.items);
    deliverMail(session, mail);
    pushOffers(session);
}

/// Returns the pack that was bought, by the store's product id. The pack's id, which comes from the device, counts only if there is
/// no product id.
const Pack* packOf(const engine::Dictionary* proof) {
    const std::string product = proof->stringForKey("productId");
    const auto isPaid = [&](const Pack& pack) { return product.empty() ? pack.id == proof->intForKey("itemId") : product == pack.product; };
    for (const Pack& pack : packs)
        if (isPaid(pack)) return &pack;
    return isPaid(harvest) ? &harvest : nullptr;
}

std::string takeProof(Session& session, engine::Dictionary* proof) {
    kept::Purchases& purchases = session.player().of<kept::Purchases>();
    const std::string order = proof->stringForKey("orderId");
    const Pack* pack = packOf(proof);
    JsonObject answer{{"orderId", order}, {"itemId", std::to_string(pack ? pack->id : 0)}};
    if (std::count(purchases.order().begin(), purchases.order().end(), order)) return answer.add("status", 2);
    if (order.empty() || !pack || isSoldOut(purchases, *pack) || proof->has("toUID")) return answer.add("status", 1);
    const bool isFirst = purchases.cents() == 0;
    purchases.add_order(order);
    deliver(session, *pack);
    // The answer has no "cost", because the client reports the price to analytics later, when the mail's reward is taken.
    answer.add("status", 0).add("gold", session.player().gold).add("payTotal", purchases.cents());
    answer.add("repay_add", earnRepayPoints(session, pack->gold)).add("google_code", 0);
    return isFirst ? answer.add("first_pay", 1) : answer;
}

void payCard(Session& session) {
    kept::Purchases& purchases = session.player().of<kept::Purchases>();
    // The first payment came with the purchase, so the day on which the card ends pays nothing.
    const int today = worldTime() / day;
    if (today >= purchases.cardend() / day || today <= purchases.cardday()) return;
    purchases.set_cardday(today);
    for (const Pack& pack : packs)
        if (pack.type == MonthCard) deliverMail(session, goldMail(pack, cardText));
}

const OnLogIn offering(logIn);
const OnReady planning(planHarvest);
const OnTick paying(payCard), harvesting(offerHarvest), renewing(renewOffers);
const OnDayEnd payingMissedDays(payCard);
const Command proofs[] = {{"pay", takeProof}, {"pay.android", takeProof}, {"pay.amazon", takeProof}};
}

void advertiseOffers(Realm& realm) { realm.of<kept::Advertising>().set_ison(true); }

}
