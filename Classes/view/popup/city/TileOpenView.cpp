/*
 * Supplies the parts of the building dialog that are particular to clearing land. `init` sets the
 * fixed texts and an empty list, and `updateInfo` looks up the job for the block and fills the
 * list with its requirements. The base class gets the job, the words and the start action through
 * the overridden methods.
 */
#include "Classes/view/popup/city/TileOpenView.h"

#include "Classes/Ext/CCBLoadFile.h"
#include "Classes/Ext/CCLabelZD.h"
#include "Classes/Ext/GUI/RowList.h"
#include "Classes/Ext/LocalController.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/Ext/texts.h"
#include "Classes/app/ViewTable.h"
#include "Classes/controller/PopupViewController.h"
#include "Classes/controller/city/FunBuildController.h"
#include "Classes/view/popup/city/UpgradeCell.h"

namespace game {

namespace {

// The entry passes no block, so opening by name uses this fixed one.
const ViewEntry<TileOpenView> s_entry(
    "TileOpenView", [] { return TileOpenView::create(9993); }, true);
}

TileOpenView* TileOpenView::create(int blockId) { return initialised(new TileOpenView, blockId); }

bool TileOpenView::init(int blockId) {
    if (!PopupBaseView::init() || !CCBLoadFile("TileOpenViewNew", this, this)) return false;
    m_id = blockId;
    setContentSize(windowSize());
    onTapBeside(m_touchNode);
    m_nameLabel->setString(lang(texts::newLand));
    m_nextMsgLabel->setString(lang(texts::whyClearLand));
    m_unlockRequireLabel->setString(lang(texts::landRequirements));
    setCaptions(lang(texts::clearLand));
    // The list takes its size from a node of the layout, so the layout has to be loaded first.
    m_list = RowList::create(m_infoList->getContentSize());
    m_infoList->addChild(m_list);
    return true;
}

void TileOpenView::bindLayout(LayoutBinder& layout) {
    // The base class binds the nodes that it shares with its dialogs; this one adds only its own.
    BuildingJobView::bindLayout(layout);
    BIND_MEMBERS(layout, m_touchNode, m_infoList, m_nameLabel, m_nextMsgLabel, m_unlockRequireLabel, m_panel, m_detailNode);
    layout.selector("onClickCloseBtn", this, &TileOpenView::onClickCloseBtn);
}

void TileOpenView::updateInfo(Object*) {
    const BuildingJob job = findJob();
    showJob(job);
    m_list->setRows(makeRows(job, m_infoList, m_id, UpgradeCell::OfLand));
    // The spare height is known only once the rows are in the list, so the body is shortened last.
    shortenBody(m_touchNode, m_panel, m_detailNode, m_list->getSpareHeight());
}

BuildingJobView::Words TileOpenView::words() const {
    return {lang(texts::newLand), lang(texts::clearLand), lang(texts::missingForLand), ""};
}

BuildingJob TileOpenView::findJob() const { return buildings()->landJob(m_id); }

bool TileOpenView::start(int gold, bool) {
    // If the clearing does not start, the dialog stays open and the caller gets false.
    if (!buildings()->startOpenTile(m_id, gold)) return false;
    closeSelf();
    return true;
}

std::function<void()> TileOpenView::getReopening() const {
    // Captures the block's number instead of `this`, because the function may be called after this
    // dialog is gone.
    return [id = m_id] { popups()->addPopupView(create(id)); };
}

void TileOpenView::onClickCloseBtn(Object*, ControlEvent) { closeSelf(); }

}
