/*
 * Holds what lists of levels have in common: loading the layouts, filling and reusing rows, and
 * showing an item's description on a tap. The table asks `gridAtIndex` for rows, which come from
 * `createCell` or from the table's reusable cells, and the derived cell's `setData` fills them. A
 * derived view calls `initList` once before `showLevels`, because the table does not exist
 * earlier.
 */
#include "Classes/view/popup/Christmas/LevelListView.h"

#include "Classes/Ext/CCBLoadFile.h"
#include "Classes/Ext/CCCommonUtils.h"
#include "Classes/Ext/CCLabelZD.h"
#include "Classes/Ext/CCLoadSprite.h"
#include "Classes/Ext/GUI/PageLayout.h"
#include "Classes/Ext/GUI/lists.h"
#include "Classes/Ext/LocalController.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/controller/store/ToolController.h"
#include "Classes/view/guiExt/RewardIcon.h"

namespace game {

bool LevelCell::init(const char* layoutName, const char* hideNews, int level) {
    Node* root = CCBLoadFile(layoutName, this, this);
    if (!root) return false;
    setContentSize(root->getContentSize());
    // Must be set before the cell enters the scene, since `onEnter` registers the observer under
    // this name. `setData` comes last because it writes to the nodes bound by the layout.
    m_hideNews = hideNews;
    setData(level);
    return true;
}

void LevelCell::bindLayout(LayoutBinder& layout) {
    BIND_MEMBERS(layout, m_nameLabel);
    layout.list("m_picNode", m_picNodes);
    m_bubble.bind(layout);
}

void LevelCell::onEnter() {
    TableViewCell::onEnter();
    news()->addObserver(this, &LevelCell::hideDescription, m_hideNews);
}

void LevelCell::onExit() {
    news()->removeAllObservers(this);
    TableViewCell::onExit();
}

void LevelCell::showRewards(const Array* rewards, bool secret) {
    // A reused row may still have the bubble of its previous level open.
    hideDescription();
    m_rewards = rewardsOf(rewards);
    // Rewards beyond the number of places are dropped: six rewards with four places leave four.
    // This also keeps the indices into `m_picNodes` valid below and in `touched`.
    m_rewards.resize(std::min(m_rewards.size(), m_picNodes.size()));
    for (Node* place : m_picNodes) place->removeAllChildren();
    for (std::size_t i = 0; i < m_rewards.size(); ++i) {
        const float side = m_picNodes[i]->getContentSize().width;
        Node* icon = secret ? CCLoadSprite::createSprite("no_iconFlag.png") : createRewardIcon(m_rewards[i], side);
        icon->setPosition(side / 2, side / 2);
        m_picNodes[i]->addChild(icon);
    }
    // With no rewards stored, `touched` finds nothing to describe, so a tap does not reveal a
    // secret reward.
    if (secret) m_rewards.clear();
}

void LevelCell::touched(const Touch* touch) {
    // Closes the bubbles of the rows that share this notification, including this row's own. It
    // has to come before the loop, which may open the bubble again for another item.
    post(m_hideNews);
    for (std::size_t i = 0; i < m_rewards.size(); ++i) {
        if (m_rewards[i].type != REWARD_GOODS || !isTouchInside(m_picNodes[i], touch)) continue;
        m_bubble.describe(toolInfo(m_rewards[i].id));
        m_bubble.placeBeside(m_picNodes[i], getContentSize().width);
        m_bubble.setVisible(true);
    }
}

bool LevelListView::initList(const char* layoutName, Size rowSize) {
    Node* root = CCBLoadFile(layoutName, this, this);
    if (!root) return false;
    setContentSize(root->getContentSize());
    stretchToWindow({m_infoList});
    m_rowSize = rowSize;
    m_table = addGrid(m_infoList, this);
    m_table->setMultiColTableViewDelegate(this);
    m_table->setTouchPriority(3);
    return true;
}

void LevelListView::bindLayout(LayoutBinder& layout) { BIND_MEMBERS(layout, m_infoList); }

void LevelListView::showLevels(std::size_t count) {
    // The offset is read before the reload and put back afterwards if the number of levels is the
    // same. With a different number the old offset might not suit the new list.
    const Point offset = m_table->getContentOffset();
    const bool same = std::exchange(m_levels, static_cast<unsigned>(count)) == count;
    // New data has arrived, so a derived view may send its next request.
    m_isLive = true;
    m_table->reloadData();
    if (same) m_table->setContentOffset(offset);
}

TableViewCell* LevelListView::gridAtIndex(CCMultiColTableView* table, unsigned index) {
    if (index >= m_levels) return nullptr;
    // The table counts from 0 and levels from 1, so index 0 is level 1. A new cell gets its data
    // in `init`; a reused one still shows another level and needs `setData`.
    const int level = static_cast<int>(index) + 1;
    auto* cell = static_cast<LevelCell*>(table->dequeueGrid());
    if (!cell) return createCell(level);
    cell->setData(level);
    return cell;
}

void LevelListView::gridTouched(CCMultiColTableView* table, TableViewCell* grid) {
    // The cast holds because the rows of this table are made by `createCell`, which returns a
    // `LevelCell`.
    static_cast<LevelCell*>(grid)->touched(table->getLastTouch());
}

}
