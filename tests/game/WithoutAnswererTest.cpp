// Tests the game with a server that, like the live server, does not reply to named commands. Features with a wire request must work, and
// the others must not be offered.

#include "Classes/Ext/LocalController.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/Ext/texts.h"
#include "Classes/controller/PopupViewController.h"
#include "Classes/controller/chat/ChatController.h"
#include "Classes/controller/events/ActivityController.h"
#include "Classes/controller/store/ToolController.h"
#include "Classes/model/GlobalData.h"
#include "Classes/model/PlayerInfo.h"
#include "Classes/model/chat/ChatShieldInfo.h"
#include "Classes/model/events/ActivityEventObj.h"
#include "Classes/model/kingdom/OfficeInfo.h"
#include "Classes/model/store/ItemIds.h"
#include "Classes/net/NetController.h"
#include "Classes/net/request/alliance.h"
#include "Classes/view/guiExt/FlyHint.h"
#include "Classes/view/popup/YesNoDialog.h"
#include "Classes/view/popup/alliance/AllianceFunView.h"
#include "Classes/view/popup/chat/ChatView.h"
#include "Classes/view/popup/events/banners/ActivityListAdView.h"
#include "Classes/view/popup/events/hall/ActivityListView.h"
#include "Classes/view/popup/kingdom/court/CheckKingdomView.h"
#include "Classes/view/popup/kingdom/court/ManagerKingdomView.h"
#include "Classes/view/popup/lord/profile/PlayerInfoBtnPopUpView.h"
#include "Classes/view/popup/store/StoreView.h"
#include "ExLiteUser.pb.h"
#include "player/samples/EventSamples.h"
#include "server/Neighbours.h"
#include "server/world/Land.h"
#include "server/world/Throne.h"
#include "tests/support/RoadStage.h"

namespace game {
namespace {

class WithoutAnswerer : public RoadStage {
protected:
    void SetUp() override {
        // Has to come before the city is entered, so that the start of the game also runs without
        // replies to named commands.
        NetController::shared()->setAnswerer(nullptr);
        ASSERT_TRUE(enterCity());
        rest();
        // Entering the city may open pages, which would disturb the checks for the front page.
        popups()->removeAllPopupView();
    }
    void open(PopupBaseView* page) {
        popups()->removeAllPopupView();
        popups()->addPopupInView(page);
        rest();
    }
    /// Whether a tap on this text only shows the hint "This will be available later."
    bool saysLater(const std::string& text) {
        // Remembered so that a tap which opens a page or dialog besides the hint counts as a
        // failure.
        Node* before = front();
        const Node* label = findText(before, text);
        if (!label) return false;
        // A label's position is relative to its parent, so the parent converts it into screen
        // coordinates.
        tap(label->getParent()->convertToWorldSpace(label->getPosition()));
        frames(2);
        FlyHint* hint = shown<FlyHint>();
        const bool says = hint && findText(hint, lang(texts::availableLater)) && front() == before;
        // Otherwise the next call could find this hint and report a tap that did nothing as a
        // success.
        if (hint) hint->removeFromParent();
        return says;
    }
    const std::string neighbour = server::neighbours(1).front();
};

// Items whose use must be put off and which the store must not sell.
constexpr int sentByCommand[] = {itemIds::herald, itemIds::giftBox, itemIds::friendsGift, itemIds::allianceGift};

TEST_F(WithoutAnswerer, PlayersCanBeBlockedAndUnblocked) {
    // The order matters: the second pass lifts the block that the first one set.
    for (const bool blocks : {true, false}) {
        PlayerInfoBtnPopUpView* box = PlayerInfoBtnPopUpView::createBox();
        box->InitCommonBtns("Edda", neighbour, true);
        popups()->addPopupView(box);
        rest();
        ASSERT_TRUE(pressText(lang(blocks ? texts::blockPlayer : texts::unblock)));
        // Blocking asks for confirmation; unblocking acts at once.
        if (blocks) EXPECT_TRUE(pressText(dialog()->getYesTitle()));
        EXPECT_EQ(data()->chatShieldInfo.isShield(neighbour), blocks);
    }
}

TEST_F(WithoutAnswerer, OtherKingdomsShowTheirKing) {
    constexpr int foreign = 2;
    data()->playerInfo.currentServerId = foreign;
    open(CheckKingdomView::create());
    EXPECT_TRUE(shows(server::firstKing(foreign).nickname()));
    // Kingdoms count from 1 and the list from 0, so kingdom 2 is entry 1.
    EXPECT_TRUE(shows(lang(texts::kingdomWithName, server::Land::kingdoms()[foreign - 1])));
}

TEST_F(WithoutAnswerer, LeavingAnAllianceSendsNoChatLine) {
    request::joinAlliance("100001");
    rest();
    ASSERT_TRUE(data()->playerInfo.isInAlliance());
    // Counted after joining, so that lines sent by the joining itself do not matter.
    const int lines = servers.game().requestCount("DceChat");
    open(AllianceFunView::create());
    ASSERT_TRUE(pressText(lang(texts::leaveAlliance)));
    confirm();
    // Gives a late chat line time to reach the server before the counts are compared.
    seconds(1);
    rest();
    EXPECT_FALSE(data()->playerInfo.isInAlliance());
    EXPECT_EQ(servers.game().requestCount("DceChat"), lines);
}

TEST_F(WithoutAnswerer, KingsPowersAreAvailableLater) {
    // The powers belong to the king, so the player takes that office, which is stored as text.
    data()->playerInfo.officer = std::to_string(OfficeInfo::king);
    open(ManagerKingdomView::create());
    for (const char* way : {texts::chancellor, texts::kingsGifts}) EXPECT_TRUE(saysLater(lang(way))) << lang(way);
}

TEST_F(WithoutAnswerer, SiegeAndKingdomWarAreAvailableLater) {
    for (const int type : {ActivityEventObj::MonsterSiege, ActivityEventObj::CrossServer}) {
        ActivityEventObj* event = sampleEventOfType(type);
        // Replaces the list, so the event under test is the one on offer.
        events()->eventList = {event};
        ActivityListView* hall = ActivityListView::create();
        hall->showInPlaceOfList(ActivityListAdView::create());
        open(hall);
        EXPECT_TRUE(saysLater(event->name)) << event->name;
    }
}

TEST_F(WithoutAnswerer, NoticesAndGiftsAreNotOffered) {
    // The player owns one of each, so a refusal cannot be due to an empty bag.
    for (const int item : sentByCommand) toolInfo(item).setCNT(1);
    open(ChatView::create(ChatInfo::Country, "", ChatView::Proclaiming));
    // The counter of typed characters stands for the notice editor, which would start at 0 of the
    // maximum.
    EXPECT_FALSE(shows("0/" + std::to_string(chat()->getNoticeCharMax()))) << "the chat offers no notice";

    StoreView* store = StoreView::create();
    open(store);
    for (const int item : sentByCommand) {
        items()->bagSelection = item;
        EXPECT_TRUE(saysLater(lang(texts::useItem))) << toolInfo(item).getName();
    }
    store->onClickStoreBtn(nullptr, {});
    ASSERT_TRUE(pressText(lang(texts::otherItems)));
    auto* shelf = findShown<TableView>(store);
    ASSERT_TRUE(shelf);
    std::string sold;
    // Moves from the top of the shelf to the bottom and collects the text on the way, because a
    // table shows just the rows in view. A range from -250 gives the steps -250, -150 and -50.
    for (float y = shelf->minContainerOffset().y; y <= 0; y += 100) {
        shelf->setContentOffset({0, y});
        frames();
        sold += screenText();
    }
    // An item that is sold proves that the text was collected; with an empty string the checks
    // below would pass as well.
    EXPECT_NE(sold.find(toolInfo(itemIds::rename).getName()), std::string::npos);
    for (const int item : sentByCommand) EXPECT_EQ(sold.find(toolInfo(item).getName()), std::string::npos) << toolInfo(item).getName();
}

}
}
