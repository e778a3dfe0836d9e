/*
 * Builds the trap page as one scrolling list in which a panel sits directly below the row of the
 * current type. Choosing a row sets m_kindId, lays the rows out again and fills the order panel,
 * while a running job fixes m_kindId to its own type and shows the job panel instead. layOutRows
 * depends on m_kindId and hasJob, so it has to run after either changes. Trap changes arrive as
 * messages and refresh the rows, the total and the resources without resetting the chosen count.
 */
#include "Classes/view/popup/troops/ProductTrapView.h"

#include "Classes/Ext/CCLabelZD.h"
#include "Classes/Ext/GUI/PageLayout.h"
#include "Classes/Ext/GUI/lists.h"
#include "Classes/Ext/LocalController.h"
#include "Classes/Ext/NumberText.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/Ext/texts.h"
#include "Classes/app/ViewTable.h"
#include "Classes/controller/city/FunBuildController.h"
#include "Classes/model/GlobalData.h"
#include "Classes/model/ResourceInfo.h"
#include "Classes/view/guiExt/labelRows.h"
#include "Classes/view/popup/troops/CountChooser.h"
#include "Classes/view/popup/troops/TrapCell.h"
#include "Classes/view/popup/troops/troopScreens.h"

namespace game {

namespace {
using RowType = ProductTrapShoWType;
// The panel has the higher order, so it is drawn over the rows.
constexpr int rowOrder = 4, panelOrder = 5;
constexpr float titleGap = 8;
constexpr Color3 costColor{110, 218, 28};

ProductTrapView* sample() { return ProductTrapView::create(buildings()->getMaxLvBuildByType(FUN_BUILD_WALL)); }
ProductTrapView* sampleWithChoice() {
    ProductTrapView* view = sample();
    view->showTrapBuildFun(String::create("107901"));
    return view;
}
const ViewEntry<ProductTrapView> s_entry("ProductTrapView", &sampleWithChoice);
const ViewEntry<ProductTrapView> s_busyEntry("ProductTrapViewBusy", &sample);
}

ProductTrapView* ProductTrapView::create(int buildingId) { return initialised(new ProductTrapView, buildingId); }

bool ProductTrapView::init(int buildingId) {
    if (buildingId / 1000 != FUN_BUILD_WALL) return false;
    if (!ProductionView::init("productTrapViewNew", buildingId, {TrainingOrder::Rules::Wall, costColor, texts::otherTrapsInProduction}))
        return false;
    setShowUItype(HudPage);
    stretchToWindow({m_infoList});
    m_trapNewTitle->setString(lang(texts::trapsOnWall));
    placeAfter(m_trapNewCount, m_trapNewTitle, titleGap);
    m_immedTrainTxt->setString(lang(texts::buildTrapsNow));
    m_trainTxt->setString(lang(texts::buildTraps));
    m_count->setGrouping(false);
    // The rows and the list have to exist before showJob, which refreshes and arranges them.
    addList();
    if (hasJob()) showJob();
    return true;
}

void ProductTrapView::onEnter() {
    ProductionView::onEnter();
    news()->addObserver(this, &ProductTrapView::showTrapBuildFun, "showTrapBuildFun");
    news()->addObserver(this, &ProductTrapView::onTrapsChanged, "msg_troops_change");
    // Called directly as well, because changes announced before the observer was added would have
    // been missed.
    onTrapsChanged();
}

void ProductTrapView::bindLayout(LayoutBinder& layout) {
    ProductionView::bindLayout(layout);
    BIND_MEMBERS(layout, m_infoList, m_mainBuildInfoNode, m_woodTxt, m_mainBuildingTrapNode, m_foodTxt, m_ironTxt, m_trapNewTitle,
                 m_trapNewCount, m_trapNewMax);
}

void ProductTrapView::addList() {
    m_list = addScrollView(m_infoList);
    for (Node* panel : {m_mainBuildInfoNode.get(), m_mainBuildingTrapNode.get()}) {
        // Moves the panel from the layout into the scroll list. Passing false detaches it without
        // the cleanup that would stop its actions, and the member keeps it alive in between.
        panel->removeFromParent(false);
        panel->setVisible(false);
        m_list->addChild(panel, panelOrder);
    }
    FunBuildInfo* wall = &buildings()->getFunbuildById(m_buildingId);
    for (const std::string& id : m_kindIds) {
        m_rows[id] = TrapCell::create(wall, findKind(id), m_list, RowType::Closed);
        m_list->addChild(m_rows[id], rowOrder, text::toInt(id));
    }
    layOutRows();
    m_list->showTop();
}

void ProductTrapView::showJob() {
    // Making the job's type the current one is what puts the job panel below its row.
    m_kindId = kindOfJob();
    m_mainBuildInfoNode->setVisible(false);
    for (const auto& [id, row] : m_rows) row->refreshView(id == m_kindId ? RowType::BeingBuilt : RowType::Waiting);
    layOutRows();
    m_list->showTop();
}

void ProductTrapView::layOutRows() {
    Node* panel = hasJob() ? m_mainBuildingTrapNode : m_mainBuildInfoNode;
    float height = 0;
    // Heights grow upwards, so the loop goes from the last type to the first and the first ends at
    // the top. With two rows of 100 and a panel of 300 for the first type, the second row is at 0,
    // the panel at 100 and the first row at 400, for a total of 500.
    for (auto id = m_kindIds.rbegin(); id != m_kindIds.rend(); ++id) {
        TrapCell* row = m_rows[*id];
        if (*id == m_kindId) {
            panel->setVisible(true);
            panel->setPosition(0, height);
            row->setBgHeight(panel->getContentSize().height);
            height += panel->getContentSize().height;
        }
        row->setPosition(0, height);
        height += row->getCellHeight();
    }
    m_list->setContentSize(m_list->getViewSize().width, height);
}

void ProductTrapView::showTrapBuildFun(Object* trapId) {
    const auto* id = dynamic_cast<String*>(trapId);
    // Ignores the request while a job runs, since the job's panel is then in use, and when the
    // object is not a String or names no row.
    if (hasJob() || !id || !m_rows.count(id->getCString())) return;
    m_kindId = id->getCString();
    // Has to be measured before layOutRows moves the row. A row at y 500 in a list scrolled to
    // -200 is at 300 on the screen.
    const float onScreen = m_list->getContentOffset().y + m_rows[m_kindId]->getPositionY();
    for (const auto& [each, row] : m_rows) row->refreshView(each == m_kindId ? RowType::Open : RowType::Closed);
    layOutRows();
    // Keep the tapped row at its place on the screen, unless its panel would then be below the edge of the list.
    const float offset = std::max(onScreen - m_rows[m_kindId]->getPositionY(), -m_mainBuildInfoNode->getPositionY());
    // If a row at 200 on the screen moves to y 700 with its panel at 400, the offset is max(-500,
    // -400) = -400, which brings the panel's lower edge to 0. The result is then held between the
    // list's lowest offset and 0.
    m_list->setContentOffset(Point(0, std::max(m_list->minContainerOffset().y, std::min(0.0f, offset))));
    m_count->setRange(1, order().maximum());
    m_count->setCount(order().affordable());
    // Passes true so that the count set just above is kept.
    showKind(true);
    post(targetsMoved);
}

void ProductTrapView::showKind(bool keepsCount) {
    // Nothing to fill in while m_kindId names no known type, as when no row has been chosen yet.
    if (!findKind(m_kindId)) return;
    const ResourceInfo& held = data()->resourceInfo;
    m_woodTxt->setString("/" + CC_ITOA_K(held.amount(ResourceType::Wood)));
    m_foodTxt->setString("/" + CC_ITOA_K(held.amount(ResourceType::Food)));
    m_ironTxt->setString("/" + CC_ITOA_K(held.amount(ResourceType::Iron)));
    showOrder(keepsCount);
}

void ProductTrapView::onTrapsChanged(Object*) {
    m_ironNode->setVisible(buildings()->isUnlocked(ResourceType::Iron));
    for (const auto& [id, row] : m_rows) row->refreshView(RowType::Refresh);
    showTrapCount(m_trapNewCount, m_trapNewMax);
    showKind(true);
}

}
