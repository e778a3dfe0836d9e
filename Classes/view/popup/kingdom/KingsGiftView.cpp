/*
 * Lists gift packages from the server and lets a tap unfold a package's rewards. The view asks for
 * the data on entering and keeps it in m_gifts, from which the cells are filled. A tapped cell
 * posts its gift's id; the view flips isOpened on that gift and reloads the list. rowHeight is the
 * common measure: the list sizes the row with it and the cell arranges its parts by it, so both
 * must use the same value.
 */
#include "Classes/view/popup/kingdom/KingsGiftView.h"

#include "Classes/Ext/CCBLoadFile.h"
#include "Classes/Ext/CCCommonUtils.h"
#include "Classes/Ext/CCLabelZD.h"
#include "Classes/Ext/GUI/CellList.h"
#include "Classes/Ext/GUI/PageLayout.h"
#include "Classes/Ext/GUI/TapArea.h"
#include "Classes/Ext/LocalController.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/Ext/texts.h"
#include "Classes/app/ViewTable.h"
#include "Classes/command/kingdom/KingdomCommands.h"
#include "Classes/controller/PopupViewController.h"
#include "Classes/model/GlobalData.h"
#include "Classes/model/PlayerInfo.h"
#include "Classes/model/kingdom/OfficeInfo.h"
#include "Classes/model/quests/Reward.h"
#include "Classes/net/answerOf.h"
#include "Classes/view/guiExt/RewardIcon.h"
#include "Classes/view/guiExt/comingSoon.h"
#include "Classes/view/popup/alliance/members/AllianceInviteView.h"
#include "Classes/view/popup/kingdom/GiftGiveHistoryView.h"

namespace game {

namespace {
const ViewEntry<KingsGiftView> s_entry("KingsGiftView", [] { return KingsGiftView::create(); });

constexpr int columns = 4;
constexpr float closedHeight = 150, rewardRowHeight = 130, widestName = 260;
}

KingsGiftInfo* KingsGiftInfo::create(const Dictionary* entry) { return initialised(new KingsGiftInfo, entry); }

bool KingsGiftInfo::init(const Dictionary* entry) {
    id = entry->stringForKey("presentId");
    nameId = entry->stringForKey("pDialogId");
    rewardId = entry->stringForKey("rewardId");
    rewards = entry->arrayForKey("reward");
    usedCount = entry->intForKey("usedCount");
    total = entry->intForKey("total");
    return true;
}

float KingsGiftInfo::rowHeight() const {
    // Adding columns - 1 rounds the number of reward rows up. Five rewards give (5 + 3) / 4 = 2
    // rows and a height of 150 + 2 * 130 = 410; a closed gift, or one without a reward array,
    // stays at 150.
    return closedHeight + (isOpened && rewards ? rewardRowHeight * ((rewards->count() + columns - 1) / columns) : 0);
}

KingsGiftCell* KingsGiftCell::create() { return initialised(new KingsGiftCell); }

bool KingsGiftCell::init() {
    if (!TableViewCell::init() || !CCBLoadFile("KingsGiftCell", this, this)) return false;
    m_numText->setString(lang(texts::remaining));
    fitButtonTitle(m_giftBtn, lang(texts::giveKingsGift));
    m_giftBtn->setVisible(OfficeInfo::isKings(data()->playerInfo.officer));
    TapArea::addTo(
        m_bg0, [this] { post("OPEN_GIFT_CELL", String::create(m_id)); }, 10);
    return true;
}

void KingsGiftCell::setData(const KingsGiftInfo& gift) {
    m_id = gift.id;
    m_nameId = gift.nameId;
    // The button goes off when the stock is used up. With 3 of 10 used, the text below reads
    // "7/10".
    m_giftBtn->setEnabled(gift.usedCount < gift.total);
    m_nameText->setString(lang(gift.nameId));
    m_nameText->setMaxWidth(widestName);
    m_numText1->setString(std::to_string(gift.total - gift.usedCount) + "/" + std::to_string(gift.total));
    // Heights count from the bottom of the row, so the title must rise as the row grows: by 260 in
    // a row 410 high. The icon container moves to the same height and its icons hang below it at
    // negative offsets.
    m_titleNode->setPositionY(gift.rowHeight() - closedHeight);
    m_bg->setContentSize(m_bg->getContentSize().width, gift.rowHeight() - 4);
    m_iconContainer->setPositionY(gift.rowHeight() - closedHeight);
    // Comes before the early return, so that a cell that showed an opened gift doesn't keep its
    // icons for a closed one.
    m_iconContainer->removeAllChildren();
    if (!gift.isOpened) return;
    int place = 0;
    for (const Reward& reward : rewardsOf(gift.rewards)) {
        Node* icon = createRewardIcon(reward, 104);
        // Fills four columns from left to right, then goes down a row: the fifth icon has place 4
        // and lands at (85, -190).
        icon->setPosition(85 + 135 * (place % columns), -60 - rewardRowHeight * (place / columns));
        m_iconContainer->addChild(icon);
        ++place;
    }
}

void KingsGiftCell::onGiftClick(Object*, ControlEvent) {
    popups()->openPage(AllianceInviteView::create(0, PickPurpose::KingsPresent, m_id, m_nameId));
}

void KingsGiftCell::bindLayout(LayoutBinder& layout) {
    BIND_MEMBERS(layout, m_bg, m_iconContainer, m_titleNode, m_bg0, m_nameText, m_numText, m_numText1, m_giftBtn);
    layout.selector("onGiftClick", this, &KingsGiftCell::onGiftClick);
}

void KingsGiftView::open() {
    if (!warnIfComingSoon()) popups()->openPage(create());
}

KingsGiftView* KingsGiftView::create() { return initialised(new KingsGiftView); }

bool KingsGiftView::init() {
    if (!initWithLayout("KingsGiftView")) return false;
    stretchToWindow({m_bg, m_listContainer}, {m_historyBtn});
    CCCommonUtils::setButtonTitle(m_historyBtn, lang(texts::showGiftsGiven));
    m_list = CellList::addTo<KingsGiftCell>(
        m_listContainer, {580, closedHeight}, [this] { return m_gifts.size(); },
        [this](auto* cell, int index) { cell->setData(*m_gifts[index]); });
    // Replaces the fixed row height, because an opened gift needs more room than a closed one.
    m_list->setHeights([this](long index) { return m_gifts[index]->rowHeight(); });
    return true;
}

void KingsGiftView::onEnter() {
    LayoutPopup::onEnter();
    showTitle(lang(texts::kingsGifts), HudPlainPage);
    // Observing starts before the request, and the request is repeated on each entry, so the
    // remaining numbers are fetched afresh.
    news()->addObserver(this, &KingsGiftView::clickCellCallBack, "OPEN_GIFT_CELL");
    askServer();
}

void KingsGiftView::onExit() {
    data()->isInOuterActivity = false;
    LayoutPopup::onExit();
}

void KingsGiftView::askServer() { (new KingsGiftGetInfoCommand)->sendAndRelease(Outcome(this).granted(&KingsGiftView::getDataBack)); }

void KingsGiftView::getDataBack(Object* result) {
    // The old gifts stay alive in `before` while the new ones are built, because opened rows are
    // recognised by id and stay open after a refresh.
    const auto before = std::exchange(m_gifts, {});
    const Array* list = answerOf(result)->arrayForKey("List");
    // Stops at the first index without a dictionary. If the answer has no "List", the gifts end up
    // empty.
    for (long i = 0; list && list->dictAt(i); ++i) {
        KingsGiftInfo* gift = m_gifts.emplace_back(KingsGiftInfo::create(list->dictAt(i)));
        gift->isOpened =
            std::any_of(before.begin(), before.end(), [gift](const auto& old) { return old->isOpened && old->id == gift->id; });
    }
    m_list->reloadInPlace();
}

void KingsGiftView::clickCellCallBack(Object* object) {
    const auto* id = dynamic_cast<String*>(object);
    // An event object that isn't a String leaves id null, matches no gift and changes nothing.
    const auto found = std::find_if(m_gifts.begin(), m_gifts.end(), [id](const auto& gift) { return id && gift->id == id->text(); });
    if (found == m_gifts.end()) return;
    (*found)->isOpened = !(*found)->isOpened;
    m_list->reloadInPlace();
}

void KingsGiftView::onHistoryClick(Object*, ControlEvent) { popups()->addPopupView(GiftGiveHistoryView::create()); }

void KingsGiftView::bindLayout(LayoutBinder& layout) {
    BIND_MEMBERS(layout, m_bg, m_listContainer, m_historyBtn);
    layout.selector("onHistoryClick", this, &KingsGiftView::onHistoryClick);
}

}
