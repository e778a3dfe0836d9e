/*
 * Lists the gifts that can be had for socks and shows the dialog with the rules. The rows come
 * from `christmas()->socksRows`, and `socksLevel`, the last level exchanged, decides which of them
 * is next. A tap on that row sends the exchange, and the notifications observed in `onEnter` lead
 * back to `refresh`. When the countdown ends, `tick` asks for new rows once and then waits for
 * `refresh`.
 */
#include "Classes/view/popup/Christmas/SocksExchangeView.h"

#include "Classes/Ext/CCCommonUtils.h"
#include "Classes/Ext/CCLabelZD.h"
#include "Classes/Ext/CCLoadSprite.h"
#include "Classes/Ext/GUI/Countdown.h"
#include "Classes/Ext/GUI/RowList.h"
#include "Classes/Ext/LocalController.h"
#include "Classes/Ext/NumberText.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/Ext/feedback.h"
#include "Classes/Ext/texts.h"
#include "Classes/app/ViewTable.h"
#include "Classes/controller/PopupViewController.h"
#include "Classes/controller/events/ChristmasActController.h"
#include "Classes/controller/store/ToolController.h"
#include "Classes/view/popup/Christmas/ChristmasAndNewYearView.h"

namespace game {

namespace {
const ViewEntry<SocksExchangeView> s_entry("SocksExchangeView", &SocksExchangeView::create, false, &showChristmasTab);
const ViewEntry<SocksTipView> s_tipEntry(
    "SocksTipView",
    [] {
        // Gives the dialog an entry to show in its history. It has the three fields that
        // `historyText` reads: a text id, an item id and an amount.
        christmas()->pushSocksMsg(rowOf({{"msg", "client.sampleSocks;209000;5"}}));
        return SocksTipView::create();
    },
    true);

int ownedSocks() { return toolInfo(ChristmasActController::socksId).getCNT(); }
}

SocksExchangeView* SocksExchangeView::create() { return initialised(new SocksExchangeView); }

bool SocksExchangeView::init() {
    if (!initList("SocksExchangeView", Size(600, 205))) return false;
    setCleanFunction([] { CCLoadSprite::releaseDynamicResourceByType(CCLoadSpriteType_GOODS); });
    m_socksMsg1->setString(lang(texts::tradeSocksForGifts));
    // Needs the table made by `initList`. The direct call of `tick` fills the countdown label
    // before the first scheduled one.
    refresh();
    tick();
    return true;
}

void SocksExchangeView::bindLayout(LayoutBinder& layout) {
    // The base class binds `m_infoList`, without which `initList` would have no place for the
    // table.
    LevelListView::bindLayout(layout);
    BIND_MEMBERS(layout, m_numLabel, m_socksMsg1, m_socksMsg2);
    layout.selector("onClickTipBtn", this, &SocksExchangeView::onClickTipBtn);
}

void SocksExchangeView::onEnter() {
    LevelListView::onEnter();
    schedule(&SocksExchangeView::tick, countdownInterval);
    // Also update after a daily gift has been claimed on the other tab, because it may contain socks.
    for (const char* name : {"christmas.scoks.exchange", "christmas.data.init", "christmas.loginRd.end"})
        news()->addObserver(this, &SocksExchangeView::refresh, name);
}

void SocksExchangeView::onExit() {
    news()->removeAllObservers(this);
    LevelListView::onExit();
}

LevelCell* SocksExchangeView::createCell(int level) { return SocksExchangeCell::create(level); }

void SocksExchangeView::refresh(Object*) {
    m_numLabel->setString(CC_CMDITOA(ownedSocks()));
    // `showLevels` also sets `m_isLive`, which lets `tick` run again after a request. If the
    // number of rows is the same, the list stays where the player had scrolled it.
    showLevels(christmas()->socksRows.size());
}

void SocksExchangeView::tick(float) {
    if (!m_isLive) return;
    // Both times are in seconds. At 0 the label is still updated; at -1 the request goes out, and
    // clearing `m_isLive` keeps the following ticks from repeating it.
    const int left = christmas()->socksRefreshTime - now();
    if (left >= 0) return m_socksMsg2->setString(lang(texts::newGiftsIn) + CC_SECTOA(left));
    m_isLive = false;
    christmas()->startGetExchangeData(1);
}

void SocksExchangeView::onClickTipBtn(Object*, ControlEvent) { popups()->addPopupView(SocksTipView::create()); }

// The row for one level

SocksExchangeCell* SocksExchangeCell::create(int level) {
    return initialised(new SocksExchangeCell, "SocksExchangeCell", "msg.hide.des.node", level);
}

void SocksExchangeCell::bindLayout(LayoutBinder& layout) {
    LevelCell::bindLayout(layout);
    BIND_MEMBERS(layout, m_statLabel, m_needLabel, m_touchNode, m_canCollectSpr, m_unCollectSpr);
}

void SocksExchangeCell::setData(int level) {
    const auto row = christmas()->socksRows.find(level);
    const bool known = row != christmas()->socksRows.end();
    m_level = level;
    // A level without data gets the price 0 and, further down, null in place of its rewards.
    m_price = known ? row->second.needNum : 0;
    // Gifts are exchanged in order. With `socksLevel` 3, levels 1 to 3 are done, level 4 is next,
    // and level 5 and above are locked.
    const bool done = level <= christmas()->socksLevel, locked = level > christmas()->socksLevel + 1;
    // Either the price or the status is shown, and the other label is emptied. Level 4 shows its
    // price while the player has too few socks; a locked level shows it even if there are enough.
    const bool lacking = locked || (!done && ownedSocks() < m_price);
    m_nameLabel->setString(lang(texts::numberedGift, CC_ITOA(level)));
    m_needLabel->setString(lacking ? lang(texts::needsSocks, CC_CMDITOA(m_price)) : "");
    m_statLabel->setString(lacking ? "" : lang(done ? texts::socksExchanged : texts::tapToClaim));
    m_unCollectSpr->setVisible(locked);
    m_canCollectSpr->setVisible(!locked);
    // Set for both cases because a reused row may still be grey from a level that was done.
    CCCommonUtils::setSpriteGray(m_canCollectSpr, done);
    showRewards(known ? row->second.reward.get() : nullptr);
}

void SocksExchangeCell::touched(const Touch* touch) {
    // Handles the bubbles first, so that a tap on the claim area also closes an open description.
    LevelCell::touched(touch);
    const int next = christmas()->socksLevel + 1;
    // Levels already exchanged do not react. With `socksLevel` 3, a tap on level 4 sends the
    // exchange if there are enough socks, and a tap on level 5 gives the hint that it cannot be
    // claimed yet.
    if (m_level < next || !isTouchInside(m_touchNode, touch)) return;
    if (m_level > next || ownedSocks() < m_price)
        flyHintById(m_level > next ? texts::cannotClaimNow : texts::notEnoughSocks);
    else
        christmas()->startExchange(m_level);
}

// The dialog with the rules of the exchange

SocksTipView* SocksTipView::create() { return initialised(new SocksTipView); }

bool SocksTipView::init() {
    if (!initWithLayout("SocksTipView")) return false;
    onTapBeside(m_touchNode);
    m_titleLabel->setString(lang(texts::aboutTheSocks));
    std::string rules;
    for (const char* id : {texts::whereSocksAreFound, texts::socksInDailyGifts, texts::socksFromMonsters, texts::socksWhileGathering,
                           "client.socksInRuins", texts::claimGiftsInOrder, texts::listResetsDaily, texts::yourLatestFinds})
        rules += lang(id) + "\n";
    m_tipLabel->setString(rules);

    const Size room = m_infoList->getContentSize();
    // The width is fixed and the height is 0, so the text wraps and grows downwards as far as it
    // needs.
    CCLabelZD* history =
        CCLabelZD::create(historyText(christmas()->socksHistory), 20, Size(room.width, 0), TextAlign::Left, VerticalAlign::Top);
    history->setAnchorPoint(0, 0);
    Node* row = Node::create();
    // The row takes the height of the wrapped text. A fixed height would cut off a long history or
    // leave the list scrolling over empty space.
    row->setContentSize(room.width, history->boundingBox().size.height);
    row->addChild(history);
    RowList* list = RowList::create(room);
    list->setRows({row});
    m_infoList->addChild(list);
    return true;
}

void SocksTipView::bindLayout(LayoutBinder& layout) {
    BIND_MEMBERS(layout, m_titleLabel, m_tipLabel, m_touchNode, m_infoList);
    layout.selector("onCloseClick", this, &SocksTipView::onCloseClick);
}

// Entries are separated by "|" and their fields by ";". "client.sampleSocks;209000;5" has three
// fields, so the text gets the name of item 209000 and the amount 5. With two fields the second is
// inserted as it is. Entries with another number of fields are left out, and an empty result is
// possible.
std::string SocksTipView::historyText(const std::string& history) {
    std::string text;
    for (const std::string& entry : CCCommonUtils::splitString(history, "|")) {
        const std::vector<std::string> fields = CCCommonUtils::splitString(entry, ";");
        if (fields.size() == 3) text += lang(fields[0], CCCommonUtils::getNameById(fields[1]), fields[2]) + "\n";
        if (fields.size() == 2) text += lang(fields[0], fields[1]) + "\n";
    }
    return text;
}

}
