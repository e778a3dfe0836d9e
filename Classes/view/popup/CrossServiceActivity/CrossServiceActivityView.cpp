/*
 * Runs two dialogs about one event and a map icon. Both dialogs go through initDialog, which loads
 * the layout, stores the event in m_event and starts the countdown; their own init methods fill
 * the remaining labels only after it succeeds, because the labels are bound during loading. The
 * entry dialog's button either sends the command to join or, during the fight, opens the results
 * dialog with the same event. That one rebuilds its page in refreshData whenever a tab is tapped.
 */
#include "Classes/view/popup/CrossServiceActivity/CrossServiceActivityView.h"

#include "Classes/Ext/CCBLoadFile.h"
#include "Classes/Ext/CCLabelZD.h"
#include "Classes/Ext/GUI/Countdown.h"
#include "Classes/Ext/GUI/PageLayout.h"
#include "Classes/Ext/LocalController.h"
#include "Classes/Ext/NumberText.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/Ext/texts.h"
#include "Classes/app/ViewTable.h"
#include "Classes/command/events/ActivityCommands.h"
#include "Classes/controller/events/ActivityController.h"
#include "Classes/model/GlobalData.h"
#include "Classes/model/events/ActivityEventObj.h"
#include "Classes/view/popup/TipsView.h"
#include "Classes/view/popup/events/EventLook.h"
#include "Classes/view/popup/events/siege/RewardSheet.h"

namespace game {

namespace {
const ViewEntry<CSAWorldBtn> s_signEntry("CSAWorldBtn", &CSAWorldBtn::create);
}

bool CrossServiceDialog::initDialog(ActivityEventObj* event, const char* layout) {
    // A null event ends here before the layout is loaded, so the code below and updateTime can
    // rely on m_event.
    if (!event || !loadEventDialog(this, layout)) return false;
    m_event = event;
    onTapBeside(m_clickArea);
    m_titleTxt->setString(event->name);
    // Fills the label at once, as the scheduled call comes only after the first interval has
    // passed.
    updateTime(0);
    schedule(&CrossServiceDialog::updateTime, countdownInterval);
    return true;
}

void CrossServiceDialog::bindLayout(LayoutBinder& layout) {
    BIND_MEMBERS(layout, m_clickArea, m_titleTxt, m_timeTxt);
    layout.selector("onCloseClick", this, &CrossServiceDialog::onCloseClick)
        .selector("onInfoClick", this, &CrossServiceDialog::onInfoClick);
}

void CrossServiceDialog::updateTime(float) {
    // An empty countdown leaves the last text in place instead of blanking the label.
    if (const std::string countdown = countdownOf(m_event); !countdown.empty()) m_timeTxt->setString(countdown);
}

void CrossServiceDialog::onInfoClick(Object*, ControlEvent) { openDialog(TipsView::create(lang(texts::whatWarTicketsDo))); }

// The dialog to enter the fight between kingdoms

CrossServiceActivityView* CrossServiceActivityView::create(ActivityEventObj* event) {
    return initialised(new CrossServiceActivityView, event);
}

bool CrossServiceActivityView::init(ActivityEventObj* event) {
    if (!initDialog(event, "CrossServiceActivity")) return false;
    m_readyTip->setString(event->desc);
    // Reads the last entry of wbCondition, so the list must not be empty when this dialog opens.
    m_numTxt->setString("X " + CC_CMDITOA(events()->wbCondition.back()));
    // The caption is chosen once, whereas onClickBtn1 reads the flag again at each tap. Change the
    // two conditions together, or the button will promise something other than it does.
    fitButtonTitle(m_btn1, lang(data()->isCrossFight ? texts::rankingRewards : texts::enterWar));
    return true;
}

void CrossServiceActivityView::bindLayout(LayoutBinder& layout) {
    // The base class binds the title, countdown and tap area and connects the close and info
    // buttons. Without this call initDialog would work on unbound members.
    CrossServiceDialog::bindLayout(layout);
    BIND_MEMBERS(layout, m_readyTip, m_numTxt, m_btn1);
    layout.selector("onClickBtn1", this, &CrossServiceActivityView::onClickBtn1);
}

void CrossServiceActivityView::onClickBtn1(Object*, ControlEvent) {
    // The results dialog opens with the same event object, so it shows the same name and countdown
    // as this one.
    if (data()->isCrossFight)
        openDialog(CrossServiceRankView::create(m_event));
    else
        (new CrossServiceActivityCommand(""))->sendAndRelease(Outcome().disabling(m_btn1));
}

// The dialog with the player's results

CrossServiceRankView* CrossServiceRankView::create(ActivityEventObj* event) { return initialised(new CrossServiceRankView, event); }

bool CrossServiceRankView::init(ActivityEventObj* event) {
    if (!initDialog(event, "CrossServiceRankView")) return false;
    // The layout has to provide at least two buttons under the prefix m_tab, since the indexes are
    // not checked.
    fitButtonTitle(m_tabs[0], lang(texts::kingdomRankingTab));
    fitButtonTitle(m_tabs[1], lang(texts::lordRankingTab));
    fitButtonTitle(m_rewardBtn, lang(texts::allRewards));
    fitButtonTitle(m_kingdomBtn, lang(texts::bestKingdoms));
    fitButtonTitle(m_playerBtn, lang(texts::bestLordsOfWar));
    m_tipTxt2->setString(lang(texts::rewardsMailedAfterEvent));
    // Comes after initDialog because it uses the tabs and both container nodes that the layout
    // binds. The page starts on the first tab.
    refreshData(0);
    return true;
}

void CrossServiceRankView::bindLayout(LayoutBinder& layout) {
    CrossServiceDialog::bindLayout(layout);
    BIND_MEMBERS(layout, m_scNode, m_btnNode, m_tipTxt2, m_rewardBtn, m_kingdomBtn, m_playerBtn);
    layout.members("m_tab", m_tabs);
    layout.selector("onTabClick", this, &CrossServiceRankView::onTabClick);
}

// Selects the tab and composes a new sheet from heading, figures, first-place reward and button
// node. The call to showIn comes last, when the sheet has all its parts.
void CrossServiceRankView::refreshData(int tab) {
    selectTab(m_tabs, tab);
    RewardSheet sheet;
    sheet.addLine(lang(texts::yourStanding), RewardSheet::headColor);
    // The server does not send the player's results yet, so the page shows fixed values.
    for (const char* figure : {texts::pointsInStanding, texts::rankInStanding, texts::kingdomsRankInStanding})
        sheet.addLine(lang(figure, "11"));
    sheet.addFirstPlace(events()->allianceRewards, texts::allianceRank, "kuafuzhan-3.png");
    sheet.add(m_btnNode);
    sheet.showIn(m_scNode);
}

// The tag of the tapped button serves as its index in m_tabs, so the tags in the layout must count
// from 0 in the same order.
void CrossServiceRankView::onTabClick(Object* sender, ControlEvent) { refreshData(static_cast<Node*>(sender)->getTag()); }

// The icon on the world map

CSAWorldBtn* CSAWorldBtn::create() { return initialised(new CSAWorldBtn); }

bool CSAWorldBtn::init() {
    // A plain node has no size of its own, so it takes over that of the loaded root. If loading
    // fails, init reports failure and the size stays unset.
    const Node* root = CCBLoadFile("CSAWorldBtn", this);
    if (root) setContentSize(root->getContentSize());
    return root != nullptr;
}

}
