/*
 * Runs the training page of a building: a pager of types on top, and the order or the obstacle for
 * the chosen type below. init selects the best unlocked type and fills the texts, but the pager is
 * added only after onEnter, once the building's sprite sheet has loaded. From then on each page
 * change goes through onPageChosen to showKind, which decides between the order controls and a
 * message. The wall can use the page too, with texts and pictures for traps.
 */
#include "Classes/view/popup/troops/ProductionSoldiersView.h"

#include "Classes/Ext/CCCommonUtils.h"
#include "Classes/Ext/CCLabelZD.h"
#include "Classes/Ext/CCLoadSprite.h"
#include "Classes/Ext/GUI/PageLayout.h"
#include "Classes/Ext/LocalController.h"
#include "Classes/Ext/NumberText.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/Ext/feedback.h"
#include "Classes/Ext/texts.h"
#include "Classes/Ext/values.h"
#include "Classes/app/ViewTable.h"
#include "Classes/controller/PopupViewController.h"
#include "Classes/controller/city/FunBuildController.h"
#include "Classes/controller/troops/ArmyController.h"
#include "Classes/model/GlobalData.h"
#include "Classes/model/ServerConfigs.h"
#include "Classes/model/troops/ArmyInfo.h"
#include "Classes/view/hud/UIComponent.h"
#include "Classes/view/popup/troops/ProductionSoldiersSelectList.h"
#include "Classes/view/popup/troops/SoldierInfoView.h"
#include "Classes/view/popup/troops/troopScreens.h"

namespace game {

namespace {
constexpr int firstSheet = 200;
constexpr Color3 costColor{254, 251, 0};

std::string castleIsFull() {
    const std::string reason = lang("client.castleIsFull", CC_CMDITOA(TrainingOrder::roomForSoldiers()));
    // The advice to upgrade is added only while the castle is below the highest level, since
    // afterwards it could not be followed.
    const bool isHighest = buildings()->getMainCityLv() >= data()->playerMaxParams[playerMaxParams::BuildingLevel];
    return isHighest ? reason : reason + " " + lang("client.upgradeCastle");
}

ProductionSoldiersView* sample() { return ProductionSoldiersView::create(buildings()->getMaxLvBuildByType(FUN_BUILD_BARRACKS)); }
const ViewEntry<ProductionSoldiersView> s_entry("ProductionSoldiersView", &sample);
const ViewEntry<ProductionSoldiersView> s_busyEntry("ProductionSoldiersViewBusy", &sample);
}

ProductionSoldiersView* ProductionSoldiersView::create(int buildingId) { return initialised(new ProductionSoldiersView, buildingId); }

bool ProductionSoldiersView::init(int buildingId) {
    if (!ProductionView::init("productionSoldierViewNew", buildingId,
                              {TrainingOrder::Rules::Barracks, costColor, texts::buildingBusyWithOrder}))
        return false;
    fitToWindow();
    m_costTxt->setString(lang(texts::costs));
    m_productionCntTxt->setString(lang(texts::batchSize));
    // Warn that the building cannot be upgraded while it trains soldiers. This does not apply to the wall and its traps.
    m_meanwhileTxt->setString(
        makesTraps() ? "" : lang("client.noUpgradeMeanwhile", CCCommonUtils::getNameById(std::to_string(buildingId / 1000))));
    m_immedTrainTxt->setString(lang(makesTraps() ? texts::buildNow : texts::trainNow));
    m_trainTxt->setString(lang(makesTraps() ? texts::build : texts::train));
    if (hasJob()) showJob();
    // Chosen here so that showKind has a type to show before the pager exists. firstPage gives the
    // same page to the pager later.
    if (!m_kindIds.empty()) m_kindId = m_kindIds[firstPage()];
    showKind(false);
    return true;
}

void ProductionSoldiersView::bindLayout(LayoutBinder& layout) {
    ProductionView::bindLayout(layout);
    BIND_MEMBERS(layout, m_selectSoldierNode, m_bottomNode, m_lockNode, m_soldierBackEffectNode, m_blueBgNode, m_lockTxt,
                 m_makeResParentNode, m_sliderParentNode, m_costTxt, m_soidlerNameTxt, m_ownNumTxt, m_nameText, m_productionCntTxt,
                 m_bgOutLine, m_meanwhileTxt);
    layout.selector("onInfoBtnClick", this, &ProductionSoldiersView::onInfoBtnClick);
}

void ProductionSoldiersView::fitToWindow() {
    stretchToWindow({m_bgOutLine, m_blueBgNode}, {m_resNode, m_cdBarNode, m_bottomNode});
    // Moves the picture area down by two thirds of the extra height, so 150 extra gives 100. A
    // window without extra height leaves it in place.
    const float drop = std::max(0.0f, getExtendHeight()) * 2 / 3;
    for (Node* node : {m_selectSoldierNode.get(), m_soldierBackEffectNode.get()}) node->setPositionY(node->getPositionY() - drop);
}

void ProductionSoldiersView::onEnter() {
    ProductionView::onEnter();
    showHud(HudPageBelowTitle);
    // Without a sheet there is nothing to wait for. Otherwise the list is added by the callback
    // when loading is done, so that its pictures are available.
    if (sheet() < 0)
        addKindList();
    else
        CCLoadSprite::doLoadResourceAsync(COMMON_PATH, Callback::create(this, &ProductionSoldiersView::addKindList), sheet());
}

void ProductionSoldiersView::onExit() {
    // Counterpart of the loading in onEnter, skipped for buildings without a sheet.
    if (sheet() >= 0) CCLoadSprite::doResourceByVekCommonIndex(sheet(), false);
    ProductionView::onExit();
}

int ProductionSoldiersView::sheet() const {
    const int type = m_buildingId / 1000;
    // Gives -1 for types outside the range from barracks to siege yard, which the callers take as
    // having no sheet.
    return type >= FUN_BUILD_BARRACKS && type <= FUN_BUILD_SIEGE_YARD ? firstSheet + (type - FUN_BUILD_BARRACKS) / 1000 : -1;
}

int ProductionSoldiersView::firstPage() const {
    // Page 0 is the fallback when no later type is unlocked or the list is empty.
    int best = 0;
    for (int page = 1; page < static_cast<int>(m_kindIds.size()); ++page) {
        const ArmyInfo& kind = *findKind(m_kindIds[page]);
        // Looks for the highest unlockOrder among the unlocked types, and an equal one does not
        // replace an earlier page. With orders 1, 4 and 7 where 7 is still locked, the result is
        // page 1.
        if (TrainingOrder::isUnlocked(kind) && kind.unlockOrder > findKind(m_kindIds[best])->unlockOrder) best = page;
    }
    return best;
}

void ProductionSoldiersView::addKindList() {
    // The loading callback can come after the page was left, and entering again would ask for a
    // second list. Both cases end here.
    if (m_kindList || !isRunning()) return;
    Array* pages = Array::create();
    for (const std::string& id : m_kindIds) {
        const ArmyInfo& kind = *findKind(id);
        const Ref<ArcInfo> page = adopt(new ArcInfo);
        page->kindId = id;
        page->name = kind.getName();
        page->picture = makesTraps() ? kind.getBodyIcon() : kind.getHeadIcon();
        page->isTrap = makesTraps();
        page->isLocked = !TrainingOrder::isUnlocked(kind);
        page->index = static_cast<int>(pages->count());
        page->sheet = sheet();
        pages->addObject(page);
    }
    // The 2 and the start page have no effect in create, which is why gotoPage is called below. A
    // negative building id is treated as barracks.
    m_kindList = ProductionSoldiersSelectList::create(pages, 2, firstPage(), m_buildingId < 0 ? FUN_BUILD_BARRACKS : m_buildingId / 1000);
    if (!m_kindList) return;
    m_kindList->setCallback(this, &ProductionSoldiersView::onPageChosen);
    m_selectSoldierNode->addChild(m_kindList);
    // Comes after setCallback, so that with several pages onPageChosen runs at once and shows the
    // type. With one page no callback comes, and the display from init stands.
    m_kindList->gotoPage(firstPage());
}

void ProductionSoldiersView::onPageChosen() {
    // The pages were added in the order of m_kindIds, so the page number is also the index of the
    // type.
    m_kindId = m_kindIds[m_kindList->getCurrentPage()];
    playTapSound();
    showKind(false);
}

void ProductionSoldiersView::showJob() { m_nameText->setString(CCCommonUtils::getNameById(kindOfJob())); }

void ProductionSoldiersView::showKind(bool keepsCount) {
    const ArmyInfo* kind = findKind(m_kindId);
    if (!kind) return;
    const bool isLocked = !TrainingOrder::isUnlocked(*kind);
    const std::string building = CCCommonUtils::getNameById(CC_ITOA(m_buildingId < 0 ? FUN_BUILD_BARRACKS : m_buildingId / 1000));
    m_soidlerNameTxt->setString(kind->getName());
    // Counts soldiers at home and on the march together, but shows 0 for a locked type.
    m_ownNumTxt->setString(CC_CMDITOA(isLocked ? 0 : plus(kind->free, kind->march)));
    // The room in the castle limits soldiers only, so traps are never held up by it. Reaching the
    // limit exactly already counts as full.
    const bool isFull = kind->isArmy && armies()->getTotalArmy() >= TrainingOrder::roomForSoldiers();
    // A missing unlock takes precedence over a full castle. While a job runs the full castle is
    // not mentioned, so the job's display is not replaced by the message.
    const std::string obstacle = isLocked              ? lang(texts::researchVeteransToLevel, building, CC_ITOA(kind->unlockOrder))
                                 : !hasJob() && isFull ? castleIsFull()
                                                       : "";
    m_lockNode->setVisible(!obstacle.empty());
    m_lockTxt->setString(obstacle);
    m_makeResParentNode->setVisible(obstacle.empty());
    m_sliderParentNode->setVisible(obstacle.empty());
    showOrder(keepsCount);
    // Has to follow showOrder, so that the prices stay hidden when there is an obstacle.
    if (!obstacle.empty()) showPrices(false);
}

void ProductionSoldiersView::onInfoBtnClick(Object*, ControlEvent) { popups()->addPopupView(SoldierInfoView::create(findKind(m_kindId))); }

}
