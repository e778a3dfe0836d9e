/*
 * Runs one page that shows either the bag or the mall. Both child views are created in init and
 * held by members, so switching only moves them in and out of the node tree. The tab buttons lead
 * to chooseTab, which records the choice and calls updateInfo to swap the child and restyle the
 * buttons. The title is set apart from this, in onEnter and on a switch while the page is running.
 */
#include "Classes/view/popup/store/StoreView.h"

#include "Classes/Ext/CCCommonUtils.h"
#include "Classes/Ext/CCLoadSprite.h"
#include "Classes/Ext/LocalController.h"
#include "Classes/Ext/texts.h"
#include "Classes/app/ViewTable.h"
#include "Classes/controller/store/ToolController.h"
#include "Classes/view/popup/PopupBaseView.h"
#include "Classes/view/popup/store/bag/StoreBagView.h"
#include "Classes/view/popup/store/mall/StoreMallView.h"

namespace game {

namespace {
constexpr int sheet = 501;

const ViewEntry<StoreView> s_entry("StoreView", [] { return StoreView::create(); });
// Calls the click handler directly to bring the mall to the front. The page is not running yet, so
// onEnter sets the title later.
const ViewEntry<StoreView> s_mallEntry("StoreViewMall", [] {
    StoreView* store = StoreView::create();
    if (store) store->onClickStoreBtn(nullptr, ControlEventTouchUpInside);
    return store;
});

void markTab(Button* tab, bool isChosen) {
    tab->setEnabled(!isChosen);
    tab->setPreferredSize(Size(151, isChosen ? 60 : 50));
}
}

StoreView* StoreView::create(StoreType, StoreResourceType) { return initialised(new StoreView); }

bool StoreView::init() {
    CCLoadSprite::doResourceByVekCommonIndex(sheet, true);
    setCleanFunction([] {
        CCLoadSprite::releaseDynamicResourceByType(CCLoadSpriteType_GOODS);
        CCLoadSprite::doResourceByVekCommonIndex(sheet, false);
    });
    if (!initWithLayout("StoreView")) return false;
    setShowUItype(HudPage);
    CCCommonUtils::setButtonTitle(m_storeBtn, lang(texts::store));
    CCCommonUtils::setButtonTitle(m_bagBtn, lang(texts::bagTab));
    // Set directly, because chooseTab would ignore a value equal to the present one, and
    // updateInfo below has to run in either case.
    m_isBag = ToolController::getTotalCountInBag() > 0;
    // Zero means no selection, so the bag picks the first item of its list instead of one from an
    // earlier visit.
    items()->bagSelection = 0;
    m_bag = StoreBagView::create();
    m_mall = StoreMallView::create();
    if (!m_bag || !m_mall) return false;
    updateInfo();
    return true;
}

void StoreView::bindLayout(LayoutBinder& layout) {
    BIND_MEMBERS(layout, m_storeBtn, m_bagBtn, m_bagNode, m_mallNode);
    layout.selector("onCloseClick", this, &StoreView::onCloseClick);
    layout.selector("onClickStoreBtn", this, &StoreView::onClickStoreBtn);
    layout.selector("onClickBagBtn", this, &StoreView::onClickBagBtn);
}

void StoreView::onEnter() {
    PopupBaseView::onEnter();
    showTitle();
}

void StoreView::onClickStoreBtn(Object*, ControlEvent) { chooseTab(false); }

void StoreView::onClickBagBtn(Object*, ControlEvent) { chooseTab(true); }

void StoreView::chooseTab(bool isBag) {
    // Without this return, updateInfo would take the open bag out and add it again, and its onExit
    // would clear the marks of new items.
    if (isBag == m_isBag) return;
    m_isBag = isBag;
    if (isRunning()) showTitle();
    updateInfo();
}

void StoreView::showTitle() { setTitleName(lang(m_isBag ? texts::bag : texts::store)); }

void StoreView::updateInfo() {
    m_bagNode->removeAllChildren();
    m_mallNode->removeAllChildren();
    if (m_isBag)
        m_bagNode->addChild(m_bag);
    else
        m_mallNode->addChild(m_mall);
    markTab(m_bagBtn, m_isBag);
    markTab(m_storeBtn, !m_isBag);
}

Node* StoreView::getGuideNode(const std::string& name) const { return m_isBag ? m_bag->getGuideNode(name) : nullptr; }

}
