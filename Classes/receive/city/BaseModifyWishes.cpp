/*
 * Copies the state of the player's wishes from server answers into the model's sacrificeInfo and
 * tells the screens about it. The answer that lists the wishes and the answer to a single wish
 * both pass through takeWishes first, so the model holds the new counts before either event is
 * posted.
 */
#include "Classes/Ext/Shorthand.h"
#include "Classes/Ext/values.h"
#include "Classes/model/GlobalData.h"
#include "Classes/model/city/SacrificeInfo.h"
#include "Classes/net/operations.h"
#include "Classes/receive/city/BaseModifyReceive.h"
#include "DseBaseModify.pb.h"

// Handles the answers about wishes for resources.

namespace game {

namespace {

void takeWishes(const DseBaseModify& reply) {
    if (!reply.has_pray()) return;
    const ExPray& pray = reply.pray();
    // True while no wish has been counted, and also when the free count is exactly one above the
    // count: 4 wishes with a free count of 5 give true, 4 with 4 give false.
    const bool isFirstFree = pray.praycount() == 0 || pray.praycountfree() == plus(pray.praycount(), 1);
    Dictionary* wishes = rowOf({{"ct", 100},
                                {"prayCount", pray.praycount()},
                                {"freeFromItem", pray.freefromitem()},
                                {"prayCountFree", pray.praycountfree()},
                                {"prayCountMax", pray.praycountmax()},
                                {"isFirstFree", isFirstFree},
                                {"isSteelOpen", pray.issteelopen()}});
    // The order must match the message's lists: index 0 fills "wood" and "goldwood". A list with
    // fewer than 5 amounts is skipped as a whole, so no index runs past its end.
    static const std::string names[] = {"wood", "food", "iron", "silver", "steel"};
    constexpr int kinds = std::size(names);
    for (int i = 0; i < kinds; ++i) {
        if (pray.res_size() >= kinds) fill(wishes, {{names[i], pray.res(i)}});
        if (pray.goldres_size() >= kinds) fill(wishes, {{"gold" + names[i], pray.goldres(i)}});
    }
    data()->sacrificeInfo.parse(wishes);
}

void buildingGetPrayList(const DseBaseModify& reply) {
    takeWishes(reply);
    // A list answer may come without amounts. Then the general result handling is skipped, but the
    // event is still posted.
    if (reply.pray().res_size()) BaseModifyReceive::dealResultDict(reply);
    post("get_Pray_List");
}

void buildingDoPray(const DseBaseModify& reply) {
    takeWishes(reply);
    BaseModifyReceive::dealResultDict(reply);
    post("deal_Pray_Buy", rowOf({{"hint", reply.pray().hit()}, {"resource", reply.pray().restype()}, {"num", reply.pray().num()}}));
}

const CityAnswerEntry s_answers[] = {{{op::city::ListWishes}, &buildingGetPrayList}, {{op::city::Wish}, &buildingDoPray}};
}

}
