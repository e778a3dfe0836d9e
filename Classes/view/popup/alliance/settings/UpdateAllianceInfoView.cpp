/*
 * Lists the alliance settings that the player's rank allows and lets one be open at a time.
 * addRows() creates a row for each permitted section, followRank() adjusts the rows when the rank
 * changes, and m_rows stays sorted by section. After a change of the rows or of the open section,
 * updatePosition() has to run: it takes the open section's number as an Integer, or null for none,
 * and stacks, resets and scrolls the rows to suit. It is called directly and through
 * msg_alliance_fun_position.
 */
#include "Classes/view/popup/alliance/settings/UpdateAllianceInfoView.h"

#include "Classes/Ext/GUI/PageLayout.h"
#include "Classes/Ext/GUI/lists.h"
#include "Classes/Ext/LocalController.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/Ext/texts.h"
#include "Classes/controller/PopupViewController.h"
#include "Classes/controller/alliance/AllianceManager.h"
#include "Classes/model/alliance/AllianceInfo.h"
#include "Classes/model/alliance/RankType.h"
#include "Classes/net/request/alliance.h"
#include "Classes/view/guiExt/PageRefresh.h"
#include "Classes/view/popup/alliance/RankWatch.h"
#include "Classes/view/popup/alliance/settings/AllianceChangeFunCell.h"

namespace game {

namespace {
using Cell = AllianceChangeFunCell;

struct Setting {
    Cell::Section section;
    RankType right;
    const char* titleId;
};
constexpr Setting settings[] = {{Cell::Introduction, RIGHT_SLOGAN, texts::introductionSetting},
                                {Cell::Recruiting, RIGHT_RECRUITMENT, texts::openRecruiting},
                                {Cell::Name, RIGHT_NAME, texts::allianceName},
                                {Cell::Tag, RIGHT_TAG, texts::allianceTag},
                                {Cell::Language, RIGHT_LANGUAGE, texts::allianceLanguage},
                                {Cell::RankTitles, RIGHT_RANK_NAME, texts::rankTitles}};
}

UpdateAllianceInfoView* UpdateAllianceInfoView::create(int openIndex) { return initialised(new UpdateAllianceInfoView, openIndex); }

bool UpdateAllianceInfoView::init(int openIndex) {
    if (!initWithLayout("UpdateAllianceInfoView")) return false;
    setShowUItype(HudPage);
    addTiledBackground(this, "tongyong_di.png");
    stretchToWindow({m_funNode});
    m_list = addScrollView(m_funNode);
    addRows();
    Cell* opened = getAllianceCellByIndex(openIndex);
    // The row must be open before updatePosition() adds up the heights. An index without a row,
    // for instance of a section the player has no right to, leaves the rows closed.
    if (opened) opened->open();
    updatePosition(opened ? Integer::create(openIndex) : nullptr);
    RankWatch::addTo(this, [this] { followRank(); });
    PageRefresh::addTo(this, {"NeedSendGetAllianceInfo"});
    return true;
}

void UpdateAllianceInfoView::bindLayout(LayoutBinder& layout) { BIND_MEMBERS(layout, m_funNode); }

void UpdateAllianceInfoView::addRows() {
    for (const Setting& setting : settings) {
        // Existing sections are skipped, so followRank() can call this again without doubling
        // rows.
        if (getAllianceCellByIndex(setting.section) || !alliances()->hasRight(setting.right)) continue;
        Cell* row = Cell::create(lang(setting.titleId), &ownAlliance(), setting.section);
        if (!row) continue;
        m_list->addChild(row);
        m_rows.emplace_back(row);
    }
    // Rows gained after a rank change are appended, and updatePosition() takes their place on the
    // page from this order.
    std::sort(m_rows.begin(), m_rows.end(), [](const auto& a, const auto& b) { return a->getSection() < b->getSection(); });
}

/// Removes the rows that the player may no longer change, and adds new ones. The others keep the text that is being typed.
void UpdateAllianceInfoView::followRank() {
    for (const Setting& setting : settings) {
        Cell* row = getAllianceCellByIndex(setting.section);
        if (!row || alliances()->hasRight(setting.right)) continue;
        row->removeFromParent();
        m_rows.erase(std::find(m_rows.begin(), m_rows.end(), row));
    }
    addRows();
    // updatePosition() resets each row other than the one it is told about, so the open row has to
    // be found and passed on to keep its text.
    const auto opened = std::find_if(m_rows.begin(), m_rows.end(), [](const auto& row) { return row->isOpen(); });
    updatePosition(opened == m_rows.end() ? nullptr : Integer::create((*opened)->getSection()));
    if (m_rows.empty()) popups()->goBackPopupView();
}

void UpdateAllianceInfoView::onEnter() {
    PopupBaseView::onEnter();
    setTitleName(lang(texts::allianceSettings));
    news()->addObserver(this, &UpdateAllianceInfoView::updatePosition, "msg_alliance_fun_position");
    news()->addObserver(this, &UpdateAllianceInfoView::followRecord, "alliance_get_notify_count");
    followRecord();
}

void UpdateAllianceInfoView::askServer() {
    // Show the alliance's current record: if the answer to a change was lost, the new log-in has updated the record.
    followRecord();
    request::allianceState();
}

void UpdateAllianceInfoView::followRecord(Object*) {
    for (const auto& row : m_rows) row->followRecord();
}

// The index is the section's number, not a place in m_rows, where sections without the right are
// missing.
AllianceChangeFunCell* UpdateAllianceInfoView::getAllianceCellByIndex(int index) const {
    for (const auto& row : m_rows)
        if (row->getSection() == index) return row;
    return nullptr;
}

void UpdateAllianceInfoView::updatePosition(Object* object) {
    const auto* index = dynamic_cast<Integer*>(object);
    const int opened = index ? index->intValue() : -1;
    float total = 0;
    // Positions grow upwards, so the rows are stacked from the last to the first, and each is
    // placed by its top edge: heights of 80, 80 and 300 from top to bottom give 460, 380 and 300.
    // The reset comes before getHeight(), so the sum uses the height that a row has afterwards.
    for (auto row = m_rows.rbegin(); row != m_rows.rend(); ++row) {
        if ((*row)->getSection() != opened) (*row)->reset();
        total += (*row)->getHeight();
        (*row)->setPosition(0, total);
    }
    m_list->setContentSize(m_funNode->getContentSize().width, total);
    scrollTo(opened, total);
    if (Cell* row = getAllianceCellByIndex(opened)) row->addEditBoxByIndex();
    post(targetsMoved);
}

/// Scrolls the list to its top or, if one of the lowest sections is open, down to this section. While `Language` or a later section is
/// open, the player cannot scroll the list.
void UpdateAllianceInfoView::scrollTo(int opened, float total) {
    constexpr float titlesLift = 520;
    constexpr int rowsLeftAtLanguage = 3;
    float lift = 0;
    if (opened >= Cell::RankTitles) lift = titlesLift;
    if (opened == Cell::Language)
        lift = std::max(0, static_cast<int>(m_rows.size()) - rowsLeftAtLanguage) * m_rows.front()->getHeaderHeight();
    m_list->stopScrolling();
    // The visible height minus the total puts the first row at the top, as in 700 - 460 = 240. The
    // lift pushes the content further up.
    m_list->setContentOffset({0, m_funNode->getContentSize().height - total + lift});
    m_list->setTouchEnabled(opened < Cell::Language);
}

}
