/*
 * Shows the research trees, one category at a time, with a panel for the running research above
 * the tree. updateInfo() chooses the category on entry and playClose() changes it later; both then
 * call updateScienceInfo(), which builds the cells and lines anew. update() runs in each frame,
 * refreshes the panel and, through showScienceTiming(), notices when research starts or ends.
 * m_shownCategory is the category chosen and m_builtCategory the one whose cells exist; comparing
 * them tells whether the scroll position may be kept. Cells carry the type of their science as
 * tag, by which other methods find them.
 */
#include "Classes/view/popup/lord/research/ScienceListView.h"

#include "Classes/Ext/CCCommonUtils.h"
#include "Classes/Ext/CCLabelZD.h"
#include "Classes/Ext/GUI/PageLayout.h"
#include "Classes/Ext/GUI/lists.h"
#include "Classes/Ext/LocalController.h"
#include "Classes/Ext/NumberText.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/Ext/texts.h"
#include "Classes/app/CCThreadManager.h"
#include "Classes/app/ViewTable.h"
#include "Classes/controller/PopupViewController.h"
#include "Classes/controller/city/FunBuildController.h"
#include "Classes/controller/city/findBuilding.h"
#include "Classes/controller/lord/ScienceController.h"
#include "Classes/model/GlobalData.h"
#include "Classes/model/city/FunBuildInfo.h"
#include "Classes/model/lord/ScienceInfo.h"
#include "Classes/model/lord/numbersIn.h"
#include "Classes/model/rules/prices.h"
#include "Classes/view/guiExt/fractionOf.h"
#include "Classes/view/guiExt/holdSheets.h"
#include "Classes/view/hud/UIComponent.h"
#include "Classes/view/popup/YesNoDialog.h"
#include "Classes/view/popup/lord/lordLooks.h"
#include "Classes/view/popup/lord/research/ScienceNewCell.h"
#include "Classes/view/popup/lord/research/scienceLines.h"
#include "Classes/view/popup/troops/troopScreens.h"

namespace game {

namespace {
// Categories may have the positions 1 to 4, but just the first three have a button. The fourth can
// still be chosen through m_tabMap.
constexpr int tabButtons = 3, lastPosition = 4;
constexpr Size chosenTab{151, 60}, otherTab{151, 50};
constexpr float treeWidth = 640, iconSize = 110, slideTime = 0.3f;
/// Height of the empty strip at the top of the tree that the page scrolls out of view, in points.
constexpr float topGap = 70;
// Draws the cells above the lines, which are added later with the default order.
constexpr int cellOrder = 4;

const ScienceItemInfo* running() { return data()->scienceInfo.findRunning(); }
int positionOf(const std::string& categoryId) { return text::toInt(CCCommonUtils::getPropById(categoryId, "position")); }
// Never more than the whole research time, so that the progress bar cannot become negative: with
// 130 seconds left of 120, the panel shows 120 and an empty bar.
int secondsShown(const ScienceItemInfo& science) { return std::min(science.getSecondsLeft(), science.researchTime); }
int priceOfRest(const ScienceItemInfo& science) { return CCCommonUtils::getGoldByTime(secondsShown(science), rules::Waiting::Research); }

Node* sample() { return ScienceListView::create(buildings()->getMaxLvBuildByType(FUN_BUILD_COLLEGE)); }

// Changes the shared data so that this research has half its time left, and the page opens with
// the panel in use.
Node* sampleAtWork() {
    if (ScienceItemInfo* masonry = data()->scienceInfo.find(700100)) masonry->endTime = now() + masonry->researchTime / 2;
    return sample();
}

const ViewEntry<ScienceListView> s_entry("ScienceListView", &sample);
const ViewEntry<ScienceListView> s_atWork("ScienceListViewAtWork", &sampleAtWork);
}

ScienceListView* ScienceListView::create(int buildingId) { return initialised(new ScienceListView, buildingId); }

bool ScienceListView::init(int buildingId) {
    holdSheets(this, {502, 508, 204});
    if (!initWithLayout("ScienceListNewView")) return false;
    setShowUItype(HudPage);
    m_buildingId = buildingId;
    stretchToWindow({m_infoList, m_infoBg});
    // Measured after stretching and before the panel takes any room. showScienceTiming() subtracts
    // the panel's height from this value, so it must stay the full height.
    m_treeAreaHeight = m_infoList->getContentSize().height;
    // The hidden panel lies above the area by its own height. A panel 120 high waits at y = 120
    // and slides down to 0.
    m_timingHiddenY = m_scienceTimeNode->getContentSize().height;
    m_scienceTimeNode->setPositionY(m_timingHiddenY);
    m_scienceTimeNode->setVisible(false);
    CCCommonUtils::setButtonTitle(m_scienceSpeedUpBtn, lang(texts::speedUp));
    m_scrollView = addScrollView(m_infoList);
    return true;
}

void ScienceListView::bindLayout(LayoutBinder& layout) {
    BIND_MEMBERS(layout, m_infoList, m_infoBg, m_scienceTimeNode, m_progrossBar, m_selecetPicBg, m_selecetPicNode, m_nameText, m_timeText,
                 m_scienceProgressDesc2, m_scienceSpeedUpBtn, m_speedUpCostText);
    layout.members("m_scienceTab", m_tabs);
    layout.selector("onBtn1Click", this, &ScienceListView::onTabClick<1>);
    layout.selector("onBtn2Click", this, &ScienceListView::onTabClick<2>);
    layout.selector("onBtn3Click", this, &ScienceListView::onTabClick<3>);
    layout.selector("onBtn4Click", this, &ScienceListView::onTabClick<4>);
    layout.selector("onClearCDClick", this, &ScienceListView::onClearCDClick);
    layout.selector("onScienceLocating", this, &ScienceListView::onScienceLocating);
}

void ScienceListView::onEnter() {
    PopupBaseView::onEnter();
    showHud(HudPage);
    showTitle();
    updateInfo();
    // Fills the panel at once instead of in the next frame. It follows updateInfo(), which sets
    // the category that decides whether the panel is shown.
    update(0);
    scheduleUpdate();
    news()->addObserver(this, &ScienceListView::updateScienceInfo, "msg.science.data.refresh");
    news()->addObserver(this, &ScienceListView::newAddScienceLine, "_science_research_finish");
}

void ScienceListView::onExit() {
    unscheduleUpdate();
    PopupBaseView::onExit();
}

void ScienceListView::showTitle() {
    const FunBuildInfo* academy = findBuilding(m_buildingId);
    if (academy) setTitleName(lang(academy->name), levelTitle(*academy));
}

void ScienceListView::closeView(Object*) {
    // Does nothing if another page has come to the front in the meantime, since going back would
    // then close that one.
    if (popups()->getCurrentPopupView() == this) popups()->goBackPopupView();
}

Node* ScienceListView::getGuideNode(const std::string& area, const std::string& id) const {
    // This asks whether the page is on the stage, not whether research is running.
    if (!isRunning()) return nullptr;
    // For "SC2" the id is the type of a science, for "SC1" it is a category. A category without a
    // button gives null.
    if (area == "SC2") return m_scrollView->childByTag<ScienceNewCell>(text::toInt(id));
    const int position = area == "SC1" ? positionOf(id) : 0;
    return position >= 1 && position <= tabButtons ? m_tabs[position].get() : nullptr;
}

// The tabs for the research categories

void ScienceListView::updateInfo() {
    // Later choices replace earlier ones: first tab 1, then the category of the running research,
    // then the tree shown before.
    int selected = 1;
    for (int category : research()->categories) {
        const int position = positionOf(std::to_string(category));
        if (position < 1 || position > lastPosition) continue;
        if (position <= tabButtons) CCCommonUtils::setButtonTitle(m_tabs[position], CCCommonUtils::getNameById(std::to_string(category)));
        m_tabMap[position] = category;
        if (running() && running()->tab == category) selected = position;
    }
    // After returning from another page, open the same tree again.
    if (m_shownCategory != -1) selected = positionOf(std::to_string(m_shownCategory));
    // No category has this position, so there is no tree to show.
    if (!m_tabMap.count(selected)) return;
    m_shownCategory = m_tabMap[selected];
    heightBtnByIndex(selected);
    // Does not rebuild here, because the next line does so in any case.
    showScienceTiming(running() && running()->tab == m_shownCategory, false);
    updateScienceInfo();
}

void ScienceListView::heightBtnByIndex(int position) {
    if (position < 1 || position > tabButtons) return;
    for (int each = 1; each <= tabButtons; ++each) {
        // The chosen tab is disabled and larger; the others can be tapped.
        m_tabs[each]->setEnabled(each != position);
        m_tabs[each]->setPreferredSize(each == position ? chosenTab : otherTab);
    }
}

void ScienceListView::playClose(int position, bool force) {
    // Position 0 with `force` means closing the page instead of changing the tab.
    if (position == 0 && force) return CCThreadManager::getInstance()->runInMainThread(this, &ScienceListView::closeView);
    const auto tab = m_tabMap.find(position);
    if (tab == m_tabMap.end()) return;
    heightBtnByIndex(position);
    // Stores the new category in any case, even if the research data is not ready yet. Stops if
    // the tree is already shown, so that it is not built twice.
    if (std::exchange(m_shownCategory, tab->second) == tab->second || !data()->scienceInfo.isBuilt()) return;
    showScienceTiming(running() && running()->tab == m_shownCategory, false);
    updateScienceInfo();
    post("guide_index_change", String::createWithFormat("SC1_%d", m_shownCategory));
}

// The research tree

std::vector<const ScienceItemInfo*> ScienceListView::shownSciences() const {
    std::vector<const ScienceItemInfo*> sciences;
    // Keeps the order of the category's list and leaves out types for which there is no science.
    for (int type : numbersIn(CCCommonUtils::getPropById(std::to_string(m_shownCategory), "science"), ";"))
        if (const ScienceItemInfo* science = data()->scienceInfo.find(type)) sciences.push_back(science);
    return sciences;
}

// Scroll offset at which the tree's top strip is just out of view. With a view of 700 and a tree
// of 1000 it is 700 - 1000 + 70 = -230. For a tree shorter than the view it can be positive.
float ScienceListView::topOffset() const { return m_infoList->getContentSize().height - m_scrollView->getContentSize().height + topGap; }

void ScienceListView::updateScienceInfo(Object*) {
    // Keep the scroll position, unless another tree is shown.
    const bool isSame = std::exchange(m_builtCategory, m_shownCategory) == m_shownCategory;
    // Remembers the distance from the top and not the offset itself, because the tree's height may
    // change below.
    const float scrolled = isSame ? m_scrollView->getContentOffset().y - topOffset() : 0;
    m_scrollView->stopScrolling();
    m_scrollView->removeAllChildren();
    const std::vector<const ScienceItemInfo*> sciences = shownSciences();
    float height = 0;
    // Places count downwards from 0, so the lowest cell gives the height. Adding the height turns
    // them into positions from the bottom: in a tree of 900, a cell at -200 goes to 700.
    for (const ScienceItemInfo* science : sciences) height = std::max(height, -scienceCellPlace(*science).y);
    for (const ScienceItemInfo* science : sciences) {
        const Point place = scienceCellPlace(*science);
        if (Node* cell = ScienceNewCell::create(science->type, place.x, place.y + height, m_shownCategory))
            m_scrollView->addChild(cell, cellOrder, science->type);
    }
    // The old node went with the other children, so a new one is needed. Its origin lies at the
    // top of the tree, where the cells' places have y = 0.
    m_lines = Node::create();
    m_lines->setPositionY(height);
    m_scrollView->addChild(m_lines);
    newAddScienceLine();
    m_scrollView->setContentSize(treeWidth, height);
    // Must follow setContentSize(), on which topOffset() depends. The limit is 0, the bottom of
    // the tree, or topOffset() for a short tree: from a top of -230, a distance of 300 would give
    // 70 and is cut to 0.
    m_scrollView->setContentOffset(Point(0, std::min(topOffset() + scrolled, std::max(topOffset(), 0.0f))));
}

void ScienceListView::newAddScienceLine(Object*) {
    // There is no node for lines until a tree has been built. Finished research redraws the lines
    // alone and leaves the cells.
    if (!m_lines) return;
    m_lines->removeAllChildren();
    for (const ScienceItemInfo* science : shownSciences()) addScienceLines(m_lines, *science);
}

void ScienceListView::showScience(int typeId) {
    // Changes the tree first, because the cell to scroll to exists only in the tree of its own
    // category.
    if (const ScienceItemInfo* science = data()->scienceInfo.find(typeId)) playClose(positionOf(std::to_string(science->tab)), false);
    setAttentionTo(typeId);
}

void ScienceListView::setAttentionTo(int typeId) {
    const Node* cell = m_scrollView->childByTag<ScienceNewCell>(typeId);
    if (!cell) return;
    // Offset that puts the cell's middle in the middle of the view. For a view of 700 and a cell
    // 100 high at y = 500 it is 350 - 500 - 50 = -200. The next line keeps it between topOffset()
    // and 0, so a cell near an edge is not centred.
    const float centred = m_infoList->getContentSize().height / 2 - cell->getPositionY() - cell->getContentSize().height / 2;
    m_scrollView->setContentOffset(Point(0, std::max(topOffset(), std::min(centred, 0.0f))));
}

// The panel for the running research

void ScienceListView::update(float) {
    const ScienceItemInfo* science = running();
    // The panel belongs to the tree of the running research and is hidden on other tabs. A change
    // found here means that research has started or ended, so the tree is rebuilt too.
    showScienceTiming(science && science->tab == m_shownCategory, true);
    if (science) showProgress(*science);
}

void ScienceListView::showProgress(const ScienceItemInfo& science) {
    // Name and icon change with the research, so they are set once for each row. Time, bar and
    // price below change as time passes.
    if (std::exchange(m_runningRow, science.id) != science.id) {
        m_nameText->setString(science.getName());
        setUpgradeIcon(science.tab, science.id, science.level);
    }
    m_timeText->setString(CCCommonUtils::timeLeftToCountDown(secondsShown(science)));
    // With 30 of 120 seconds left, the bar is at 1 - 0.25 = 0.75 of its width.
    m_progrossBar->setScaleX(1 - fractionOf(secondsShown(science), science.researchTime));
    m_speedUpCostText->setString(CC_CMDITOA(priceOfRest(science)));
}

void ScienceListView::setUpgradeIcon(int categoryId, int rowId, int level) {
    showFrame(m_selecetPicBg, categoryPicture(categoryId));
    showIcon(m_selecetPicNode, std::to_string(rowId), iconSize);
    m_scienceProgressDesc2->setString(lang(texts::researchLevelPrefix) + text::format("%d → %d", level, level + 1));
}

void ScienceListView::showScienceTiming(bool show, bool rebuild) {
    // Returns at once if nothing changes, which makes the call from update() cheap and keeps the
    // sliding animation from restarting in each frame.
    if (std::exchange(m_isTimingShown, show) == show) return;
    const float taken = show ? m_scienceTimeNode->getContentSize().height : 0;
    m_scienceTimeNode->setVisible(show);
    m_scienceTimeNode->stopAllActions();
    m_scienceTimeNode->runAction(MoveTo::create(slideTime, Point(0, m_timingHiddenY - taken)));
    // Must be read before the list is resized. A panel 120 high lowers topOffset() by 120, and the
    // offset moves by the same amount.
    const float topBefore = topOffset();
    m_infoList->setContentSize(treeWidth, m_treeAreaHeight - taken);
    m_scrollView->setViewSize(m_infoList->getContentSize());
    // Scroll the tree so that the panel does not cover the research that has just started.
    m_scrollView->setContentOffset(m_scrollView->getContentOffset() + Point(0, topOffset() - topBefore));
    if (rebuild && data()->scienceInfo.isBuilt()) updateScienceInfo();
}

void ScienceListView::onClearCDClick(Object*, ControlEvent) {
    if (!m_isTimingShown || !running()) return;
    YesNoDialog::showTime(lang(texts::askToFinishJobNow), Callback::create(this, &ScienceListView::onListOKCostCD),
                          running()->getSecondsLeft(), lang(texts::speedUp), false, 0, 0, ScienceController::getQueueId(running()->type));
}

void ScienceListView::onListOKCostCD() {
    // The research may have ended while the dialog was open. The price is worked out again here,
    // so the player pays for the time that is left now.
    if (!running()) return;
    if (affords(priceOfRest(*running()))) research()->buyRemainingTime(running()->type, priceOfRest(*running()));
}

void ScienceListView::onScienceLocating(Object*, ControlEvent) {
    // While the panel is shown, the running research belongs to the tree on the page, so its cell
    // can be found there.
    if (m_isTimingShown && running()) setAttentionTo(running()->type);
}

}
