/*
 * Lists who has worked in the player's mine and how long ago. `init` sets up the list on top of an
 * empty `m_records` and then asks the server, whose answer goes to `takeRecords`. The list reads
 * its number of rows and their contents straight from that vector, so a change to the records has
 * to be followed by a reload.
 */
#include "Classes/view/popup/facebook/mine/FBHelpRecordView.h"

#include "Classes/Ext/CCBLoadFile.h"
#include "Classes/Ext/CCLabelZD.h"
#include "Classes/Ext/GUI/CellList.h"
#include "Classes/Ext/GUI/PageLayout.h"
#include "Classes/Ext/LocalController.h"
#include "Classes/Ext/NumberText.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/Ext/texts.h"
#include "Classes/app/ViewTable.h"
#include "Classes/command/facebook/MineCommands.h"
#include "Classes/net/answerOf.h"

namespace game {

namespace {
const ViewEntry<FBHelpRecordView> s_entry("FBHelpRecordView", [] { return FBHelpRecordView::create(); });
}

FBHelpRecordCell* FBHelpRecordCell::create() { return initialised(new FBHelpRecordCell); }

bool FBHelpRecordCell::init() { return TableViewCell::init() && CCBLoadFile("FBHelpRecordCell", this, this); }

void FBHelpRecordCell::setData(const Dictionary* record) {
    m_descTxt->setString(lang(texts::playerWorkedInMine, record->stringForKey("name")));
    // The record's time is in milliseconds and `now()` in seconds, hence the division. With
    // `now()` at 1000060 and a time of 1000000000, the text is made for 60 seconds.
    m_timeTxt->setString(agoText(now() - record->longForKey("time") / 1000));
}

void FBHelpRecordCell::bindLayout(LayoutBinder& layout) { BIND_MEMBERS(layout, m_descTxt, m_timeTxt); }

FBHelpRecordView* FBHelpRecordView::create() { return initialised(new FBHelpRecordView); }

bool FBHelpRecordView::init() {
    if (!initWithLayout("FBHelpRecordView")) return false;
    stretchToWindow({m_viewBg, m_infoList});
    onTapBeside(m_viewBg);
    m_rewardTitle->setString(lang(texts::mineHelpers));
    m_tip->setString(lang(texts::nobodyHasHelpedYet));
    // An empty list means nothing before the answer is there, so the hint stays hidden until
    // `takeRecords` decides.
    m_tip->setVisible(false);
    m_list = CellList::addTo<FBHelpRecordCell>(
        m_infoList, {590, 45}, [this] { return m_records.size(); }, [this](auto* cell, int index) { cell->setData(m_records[index]); });
    // Ask after the list has been created, because `takeRecords` uses `m_list` without a test.
    askServer();
    return true;
}

void FBHelpRecordView::onEnter() {
    LayoutPopup::onEnter();
    setTitleName(lang(texts::goldMine));
}

void FBHelpRecordView::askServer() {
    (new MineHelpInfoCommand)->sendAndRelease(Outcome(this).spinnerOver(m_infoList).granted(&FBHelpRecordView::takeRecords));
}

void FBHelpRecordView::takeRecords(Object* result) {
    m_records.clear();
    const Array* list = answerOf(result)->arrayForKey("result");
    // A missing array counts as an empty one: the old records are gone, and the hint appears.
    for (long i = 0; list && list->dictAt(i); ++i) m_records.emplace_back(list->dictAt(i));
    m_list->reloadInPlace();
    m_tip->setVisible(m_records.empty());
}

void FBHelpRecordView::bindLayout(LayoutBinder& layout) { BIND_MEMBERS(layout, m_viewBg, m_rewardTitle, m_infoList, m_tip); }

}
