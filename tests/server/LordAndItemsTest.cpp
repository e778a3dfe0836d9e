/*
 * Checks what a player can do with items, gold, names, portraits, experience and other players'
 * profiles. Small helpers send one request and return its reply; player() then shows whether the
 * server's state agrees with it. Where a situation would take long to reach by requests,
 * changePlayer writes it into the server's state first. Refused requests are checked as closely as
 * granted ones, since they must leave items and gold as they were.
 */
#include "DceBanUserChat.pb.h"
#include "DceBaseModify.pb.h"
#include "DceBuyItem.pb.h"
#include "DceGetUserInfo.pb.h"
#include "DceInit.pb.h"
#include "DcePlayerModify.pb.h"
#include "DceUseItem.pb.h"
#include "DceWorldOpt.pb.h"
#include "DseBagItemLst.pb.h"
#include "DseBanUserChat.pb.h"
#include "DseBaseModify.pb.h"
#include "DseBuyItem.pb.h"
#include "DseGetUserInfo.pb.h"
#include "DseInit.pb.h"
#include "DseMailPush.pb.h"
#include "DsePlayerModify.pb.h"
#include "DsePlayerPush.pb.h"
#include "DseUseItem.pb.h"
#include "DseWorldOpt.pb.h"
#include "engine/run/Clock.h"
#include "server/Neighbours.h"
#include "server/Tables.h"
#include "server/worldTime.h"
#include "tests/support/CityClient.h"

using namespace server;

namespace {
class LordAndItems : public CityClient {
protected:
    // The type selects the operation. Name and portrait are sent with it even if the operation
    // uses neither.
    DsePlayerModify modify(int type, const std::string& name = "", int pic = 0) {
        DcePlayerModify request;
        request.set_type(type);
        request.set_nickname(name);
        request.set_pic(pic);
        return ask<DsePlayerModify>(request);
    }
    DseUseItem use(int item, int count = 1) {
        DceUseItem request;
        request.set_type(1);
        request.set_itemid(item);
        request.set_itemcnt(count);
        return ask<DseUseItem>(request);
    }
    DseBuyItem buy(int item, int count) {
        DceBuyItem request;
        // The shop is asked for the id of a ShopItem row, not for the item sold, so the row is
        // looked up first. If no row sells the item, the shop id stays unset; if several do, the
        // last one counts.
        for (const auto& [id, row] : tables::rows("ShopItem")) {
            if (row.number("shopItemID") == item) request.set_shopid(id);
        }
        request.set_shopcnt(count);
        return ask<DseBuyItem>(request);
    }
};
}

TEST_F(LordAndItems, ItemsAreSentOnceTheClientIsReady) {
    ask<DseInit>(DceInit());
    // A short wait is enough to show that the log-in alone does not bring the bag.
    EXPECT_FALSE(receive<DseBagItemLst>(50));
    getReady();
    const auto bag = receive<DseBagItemLst>();
    ASSERT_TRUE(bag);
    EXPECT_GT(bag->bagitem_size(), 10);
}

TEST_F(LordAndItems, EventPrizeWaitsUntilTheClientIsReady) {
    ask<DseInit>(DceInit());
    // The troops are added inside the server while the client has not reported that it is ready.
    // The mail push is expected only after the two requests that follow.
    servers.game().changePlayer(LocalServers::uid, [](PlayerState& lord) { lord.army[107000].set_free(5000); });
    modify(4, "Robin");
    modify(41);
    EXPECT_TRUE(receive<DseMailPush>());
}

TEST_F(LordAndItems, OnlyOwnedItemsCanBeUsed) {
    // This is a copy, so it keeps the old amounts while the requests below change the player.
    const auto before = player();
    EXPECT_EQ(20, before.items.at(200301));
    // Three of the 20 items are used up, which leaves 17, and each gives 1000 wood: 3 * 1000 =
    // 3000.
    const DseUseItem wood = use(200301, 3);
    EXPECT_EQ(17, wood.item().count());
    EXPECT_EQ(before.resources[0] + 3000, wood.res(0));
    EXPECT_EQ(3000, wood.reward().res(0));
    EXPECT_EQ(2, use(200501).reward().item(2).count());
    // The ends can be compared exactly because this test does not advance the clock: 28800 seconds
    // are 8 hours and 172800 seconds are 48 hours.
    EXPECT_EQ(28800, use(200401).state(0).endtime() - startTime);
    EXPECT_EQ(172800, use(200100).queue().endtm() - startTime);

    EXPECT_EQ(Granted, buy(200203, 2).ret());
    // Two pieces cost 160 gold, so one costs 80.
    EXPECT_EQ(before.gold - 160, player().gold);

    const auto rich = player();
    // The counts cover a negative number, zero and far more than the player owns; a negative count
    // must not add items. The last three entries ask for a single piece and must be refused as
    // well.
    const std::pair<int, int> wrong[] = {{200301, -5}, {200301, 0}, {200301, 1000000000}, {200401, 1}, {999, 1}, {200201, 1}};
    for (const auto& [item, count] : wrong) EXPECT_NE(Granted, use(item, count).ret()) << item << " " << count;
    // 2147483647 is the largest 32-bit integer, so multiplying it by a price above 1 would
    // overflow and could make the purchase look cheap.
    for (const int count : {-1, 0, 100, 2147483647}) EXPECT_NE(Granted, buy(200205, count).ret()) << count;
    EXPECT_EQ(rich.items, player().items);
    EXPECT_EQ(rich.gold, player().gold);
}

TEST_F(LordAndItems, StewGivesItsFullStamina) {
    constexpr int stew = 200381;
    getReady();
    servers.game().changePlayer(LocalServers::uid, [=](PlayerState& lord) {
        lord.items[stew] = 1;
        lord.energy = 80;
    });
    // The stew adds 50 to the 80 points. After an hour and one more request the value must still
    // be 130, neither refilled further nor cut down.
    EXPECT_EQ(130, use(stew).energy().energy());
    engine::clock::advance(hour);
    modify(4, "Robin");
    EXPECT_EQ(130, player().energy);
}

TEST_F(LordAndItems, VipTimeDoesNotOverflow) {
    // If one item gives a week, 1000 of them give 604800000 seconds. Added to a time above
    // 1542683647, that no longer fits into a signed 32-bit integer and would end up negative,
    // before startTime.
    constexpr int weekOfVip = 200363, many = 1000;
    servers.game().changePlayer(LocalServers::uid, [=](PlayerState& lord) { lord.items[weekOfVip] = many; });
    EXPECT_GT(use(weekOfVip, many).vip().vipendtime(), startTime);
}

TEST_F(LordAndItems, PlayersCanTakeOnlyFreeNames) {
    const std::string taken = neighbour(neighbours(1).front()).nickname();
    // Type 4 only asks whether a name is free, while type 1 takes it.
    EXPECT_FALSE(modify(4, taken).namecanuse());
    EXPECT_TRUE(modify(4, "Wilfrid").namecanuse());
    EXPECT_EQ(NameTaken, modify(1, taken).ret());
    EXPECT_EQ(NameUnfit, modify(1, "x").ret());
    EXPECT_EQ("Wilfrid", modify(1, "Wilfrid").nickname());
    // The first new name uses up an item and no gold. The second finds no item left and costs 500
    // gold: 5000 - 500 = 4500.
    EXPECT_EQ(0, player().items.at(200021));
    EXPECT_EQ(5000, player().gold);
    modify(1, "Wilburg");
    EXPECT_EQ(4500, player().gold);
    EXPECT_EQ(NotNow, modify(2, "", 12).ret());
    EXPECT_EQ(3, modify(2, "", 3).pic());
}

TEST_F(LordAndItems, NewLevelIsPushedAndRewardedOnce) {
    getReady();
    // Takes a push that is already waiting, so that the one read below is the news about the
    // level.
    receive<DsePlayerPush>();
    // One point is missing, so whatever experience the building brings completes the level.
    servers.game().changePlayer(LocalServers::uid, [](PlayerState& lord) { lord.exp = lord.expMax() - 1; });
    DceBaseModify build;
    build.set_type(12);
    build.set_bldtype(413000);
    build.set_pos(109);
    build.set_gold(100);
    ASSERT_EQ(Granted, ask<DseBaseModify>(build).ret());
    const auto news = receive<DsePlayerPush>();
    ASSERT_TRUE(news);
    EXPECT_EQ(6, news->level());
    EXPECT_EQ(3, modify(21).reward().item_size());
    // The reward can be claimed once; a second claim for the same level is refused.
    EXPECT_EQ(NotNow, modify(21).ret());
}

TEST_F(LordAndItems, HighestLevelIsNotExceeded) {
    servers.game().changePlayer(LocalServers::uid, [](PlayerState& lord) {
        lord.reachLevel(49);
        // Far more experience than the last level needs, yet still within 32 bits. The level must
        // stop at 50 and the experience at that level's maximum.
        lord.gainExp(2000000000);
    });
    EXPECT_EQ(50, player().level);
    EXPECT_EQ(player().expMax(), player().exp);
}

TEST_F(LordAndItems, NeighboursAreEqualOnMapAndInProfiles) {
    DceWorldOpt look;
    look.set_type(3);
    look.set_gridid(player().gridId);
    look.set_timestamp(77);
    const auto view = ask<DseWorldOpt>(look);
    EXPECT_EQ(77, view.timestamp());
    // Points into view, which must therefore outlive it. The loop leaves the last foreign city
    // found here.
    const ExLiteUser* lord = nullptr;
    int own = 0;
    for (const ExWorldPoint& point : view.worldpt()) {
        if (point.gridid() == player().gridId) ++own;
        if (point.pttype() == 1 && point.gridid() != player().gridId) lord = &point.user();
    }
    EXPECT_EQ(1, own);
    ASSERT_TRUE(lord);

    DceGetUserInfo who;
    who.set_userid(lord->userid());
    EXPECT_EQ(lord->nickname(), ask<DseGetUserInfo>(who).name());
    DceBanUserChat block;
    block.set_taruid(lord->userid());
    block.set_type(1);
    EXPECT_EQ(lord->nickname(), ask<DseBanUserChat>(block).user().nickname());
    // The blocked player must also appear in the state sent at log-in, not just in the reply to
    // the blocking.
    EXPECT_EQ(1, ask<DseInit>(DceInit()).banuserlist_size());
    block.set_type(2);
    EXPECT_EQ(0, ask<DseBanUserChat>(block).ret());
    // Unblocking somebody who is no longer blocked is refused.
    EXPECT_EQ(NotNow, ask<DseBanUserChat>(block).ret());
    who.set_userid("12");
    EXPECT_EQ("", ask<DseGetUserInfo>(who).userid());
}
