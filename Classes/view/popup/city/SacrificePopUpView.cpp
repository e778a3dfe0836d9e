/*
 * Shows the wishing page: it requests the wishes, displays them in a `SacrificeCell` and plays the
 * effects of a granted wish. `getData` sends the request, and the notification "get_Pray_List"
 * leads to `showWishes`, which creates the row on its first call and fills it on each one. The
 * notification "deal_Pray_Buy" leads to `onWishGranted`, which hands the parts of the answer to
 * the effect methods. Meanwhile `refresh`, run by the model watch, updates the holdings and asks
 * the server again when the level of the well has changed. A missing `m_row` means that no wishes
 * have been shown yet.
 */
#include "Classes/view/popup/city/SacrificePopUpView.h"

#include "Classes/Ext/CCLabelZD.h"
#include "Classes/Ext/CCLoadSprite.h"
#include "Classes/Ext/GUI/ModelWatch.h"
#include "Classes/Ext/GUI/PageLayout.h"
#include "Classes/Ext/LocalController.h"
#include "Classes/Ext/NumberText.h"
#include "Classes/Ext/ParticleController.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/Ext/texts.h"
#include "Classes/app/ViewTable.h"
#include "Classes/app/shell/FBUtilies.h"
#include "Classes/controller/GameController.h"
#include "Classes/controller/PopupViewController.h"
#include "Classes/controller/city/FunBuildController.h"
#include "Classes/controller/events/ActivityController.h"
#include "Classes/model/GlobalData.h"
#include "Classes/model/ResourceInfo.h"
#include "Classes/model/city/FunBuildInfo.h"
#include "Classes/model/city/SacrificeInfo.h"
#include "Classes/net/request/city.h"
#include "Classes/view/popup/TipsView.h"
#include "Classes/view/popup/city/SacrificeCell.h"
#include "Classes/view/popup/troops/troopScreens.h"

namespace game {

namespace {
constexpr int sheet = 520;
constexpr int greatLuck = 5, greatestLuck = 10;

// Opened by name, the page gets no building id, so it takes the well with the highest level.
const ViewEntry<SacrificePopUpView> s_entry("SacrificePopUpView",
                                            [] { return SacrificePopUpView::create(buildings()->getMaxLvBuildByType(FUN_BUILD_WELL)); });

/// After a log-in, the prices are 0, because the log-in data does not contain them.
bool arePricesKnown() { return data()->sacrificeInfo.goldPrices[0] > 0; }

// Each number completes the name of one effect: "WishingCrit_" with {1, 2, 3} adds "WishingCrit_1"
// to "WishingCrit_3", all at the same point.
void addParticles(Node* place, const std::string& name, std::initializer_list<int> numbers, Point at = {}) {
    for (int number : numbers) place->addChild(ParticleController::createParticle(name + std::to_string(number), at));
}

void boastOf(int multiplier) {
    // Multipliers below 5 are not posted, nor is anything without a Facebook log-in.
    if (multiplier < greatLuck || !FBUtilies::fbIsLogin()) return;
    Array* arguments = Array::create();
    arguments->addObject(String::create(std::to_string(multiplier)));
    // Only exactly 10 counts as "wishing_ten"; any other value that gets here, such as 5 or 7, is
    // posted as "wishing_five".
    events()->facebookPostMethod(multiplier == greatestLuck ? "wishing_ten" : "wishing_five", arguments);
}
}

SacrificePopUpView* SacrificePopUpView::create(int buildingId) { return initialised(new SacrificePopUpView, buildingId); }

bool SacrificePopUpView::init(int buildingId) {
    CCLoadSprite::doResourceByVekCommonIndex(sheet, true);
    if (!initWithLayout("SacrificeCCB")) return false;
    m_buildingId = buildingId;
    setShowUItype(HudPage);
    stretchToWindow({m_picture}, {m_doSacriceficeNode});
    // Moves the content down by half of the extra height: if the window is 100 higher, by 50.
    m_totalNode->setPositionY(m_totalNode->getPositionY() - getExtendHeight() / 2);
    // Hidden until `showAmount` has a number to show.
    m_getNumText->setVisible(false);

    ParticleController::initParticle();
    for (Node* place : {m_leftNode.get(), m_middleNode.get(), m_rightNode.get()}) addParticles(place, "Wishing_", {1});
    addParticles(m_topNode, "Wishing_", {2});
    // Recorded before the watch is added, so that `refresh` compares with the level at opening and
    // does not mistake the opening for an upgrade.
    m_level = buildings()->getFunbuildById(buildingId).level;
    ModelWatch::addTo(this, [this] { refresh(); });
    // There is no row yet, so this first request uses the blocking outcome. Later ones do so only
    // while the row or the prices are missing.
    getData();
    return true;
}

void SacrificePopUpView::bindLayout(LayoutBinder& layout) {
    BIND_MEMBERS(layout, m_node3, m_node4, m_totalNode, m_picture, m_infoList, m_doSacriceficeNode, m_leftNode, m_rightNode, m_middleNode,
                 m_topNode, m_dropNode, m_hintNode, m_getNumNode, m_middleRewardNode, m_desText, m_getNumText, m_useWoodTxt, m_useFoodTxt,
                 m_useIronTxt, m_useSliverTxt, m_useWoodTxt1, m_useFoodTxt1, m_useSliverTxt1);
    layout.selector("onTipBtnClick", this, &SacrificePopUpView::onTipBtnClick);
}

void SacrificePopUpView::onEnter() {
    PopupBaseView::onEnter();
    // The page can be open for an id that is not in the list. The title then comes from the text
    // for the building type.
    if (data()->buildingList.count(m_buildingId))
        showBuildingTitle(this, m_buildingId);
    else
        setTitleName(lang(std::to_string(FUN_BUILD_WELL)));
    news()->addObserver(this, &SacrificePopUpView::showWishes, "get_Pray_List");
    news()->addObserver(this, &SacrificePopUpView::onWishGranted, "deal_Pray_Buy");
}

void SacrificePopUpView::getData() {
    // Offer no wishes until the server has answered this request.
    request::wishes(m_row && arePricesKnown() ? Outcome() : Outcome().blocking());
}

Node* SacrificePopUpView::getGuideNode() const { return m_row ? m_row->getChildByTag(SacrificeCell::foodTag) : nullptr; }

void SacrificePopUpView::onTipBtnClick(Object*, ControlEvent) { popups()->addPopupView(TipsView::create(lang(texts::howWishesWork))); }

// Updating the page

void SacrificePopUpView::refresh() {
    showHoldings();
    // A higher castle unlocks more wishes.
    if (m_row && arePricesKnown()) showWishes();
    // A higher well grants larger amounts. Its new level reaches the server in this frame, so request the wishes in the next one.
    const int level = buildings()->getFunbuildById(m_buildingId).level;
    // `std::exchange` stores the new level and returns the old one, so each change causes one
    // request: going from 4 to 5 schedules it, and the next call compares 5 with 5.
    if (std::exchange(m_level, level) != level) scheduleOnce(&SacrificePopUpView::askAnew, 0);
}

/// Shows the wishes. The first call comes when the server has answered.
void SacrificePopUpView::showWishes(Object*) {
    // The row is created only here, so `getGuideNode`, `getData` and `refresh` can take its
    // existence as the sign that wishes have been shown.
    if (!m_row) {
        m_row = SacrificeCell::create();
        m_infoList->addChild(m_row);
    }
    m_row->setData();
    // A count below zero is shown as 0.
    m_desText->setString(lang(texts::free) + ": " + CC_CMDITOA(std::max(0, data()->sacrificeInfo.getLeftFreeCount())));
}

void SacrificePopUpView::showHoldings() {
    // Iron decides between the two sets of holdings: one node is for players who have unlocked it,
    // the other for those who have not.
    const bool hasIron = buildings()->isUnlocked(ResourceType::Iron);
    m_node3->setVisible(!hasIron);
    m_node4->setVisible(hasIron);
    // All seven labels are filled whichever node is visible, so switching between the nodes needs
    // nothing more. The labels with "Sliver" in their names show stone.
    const std::pair<CCLabelZD*, ResourceType> labels[] = {{m_useWoodTxt, ResourceType::Wood},    {m_useFoodTxt, ResourceType::Food},
                                                          {m_useIronTxt, ResourceType::Iron},    {m_useSliverTxt, ResourceType::Stone},
                                                          {m_useWoodTxt1, ResourceType::Wood},   {m_useFoodTxt1, ResourceType::Food},
                                                          {m_useSliverTxt1, ResourceType::Stone}};
    for (const auto& [label, resource] : labels) label->setString(CC_ITOA_K(data()->resourceInfo.amount(resource)));
}

// Showing the result of a wish

void SacrificePopUpView::onWishGranted(Object* object) {
    // The cast gives null for a missing object as well as for one of another type, and such a
    // notification is ignored.
    const auto* result = dynamic_cast<Dictionary*>(object);
    if (!result) return;
    const int multiplier = result->intForKey("hint");
    // In the answer, "hint" is the multiplier, "resource" the code of the resource and "num" the
    // amount shown to the player.
    stirPool(result->intForKey("resource"), multiplier);
    showAmount(result->intForKey("num"));
    showMultiplier(multiplier);
    // `refresh` does not update the wishes if this answer has brought no prices.
    showWishes();
    boastOf(multiplier);
}

void SacrificePopUpView::stirPool(int kind, int multiplier) {
    static const std::map<int, std::string> drops{{0, "wood"}, {1, "food"}, {2, "iron"}, {3, "stone"}};
    // Clears the effects of the previous wish, which would otherwise pile up with each new one.
    for (Node* place : {m_middleRewardNode.get(), m_dropNode.get(), m_getNumNode.get()}) place->removeAllChildren();
    if (multiplier > 1)
        addParticles(m_middleRewardNode, "WishingCrit_", {1, 2, 3});
    else
        addParticles(m_middleRewardNode, "WishingNormal_", {1});
    // A resource code outside 0 to 3 gets no drop effect, while the rest of the effects still
    // play.
    if (const auto drop = drops.find(kind); drop != drops.end())
        m_dropNode->addChild(ParticleController::createParticle("WishingCrit_" + drop->second));
    addParticles(m_getNumNode, "WishPoolReward_", {6, 7, 8, 9});
}

void SacrificePopUpView::showAmount(int amount) {
    // The sequence below lasts 1.05 seconds. If another wish is granted within that time, the old
    // sequence would fade and hide the new number.
    m_getNumText->stopAllActions();
    m_getNumText->setString(CC_CMDITOA(amount));
    m_getNumText->setVisible(true);
    // The previous run may have left the label transparent and enlarged to 1.2, so opacity and
    // scale are both set back before the new one starts.
    m_getNumText->setOpacity(255);
    m_getNumText->setScale(0.1f);
    m_getNumText->runAction(
        Sequence::create(EaseIn::create(ScaleTo::create(0.2f, 1.2f)), DelayTime::create(0.65f), FadeOut::create(0.2f), Hide::create()));
}

void SacrificePopUpView::showMultiplier(int multiplier) {
    // The label of the last wish has only faded out and is still a child, so it is removed here
    // together with its particles. This also happens when the new wish has no multiplier to show.
    m_hintNode->removeAllChildren();
    if (multiplier <= 1) return;
    const bool isGreat = multiplier == greatLuck || multiplier == greatestLuck;
    // Only 5 and 10 are shown as they are. Any other multiplier above 1 appears as "X2", so 3 does
    // too.
    Node* label = CCLabelZDBMFont::create("X" + std::to_string(isGreat ? multiplier : 2), "Font/goldExchangePer.fnt", 0, TextAlign::Center);
    label->setScale(5);
    label->setOpacity(0);
    m_hintNode->addChild(label, 1);
    // The label stays invisible for 0.25 seconds, then appears at once at five times its size and
    // shrinks to normal in 0.2. After a pause of 0.3 the page shakes, about 0.75 seconds after the
    // start, and the label fades.
    label->runAction(Sequence::create(DelayTime::create(0.25f), FadeTo::create(0, 255), ScaleTo::create(0.2f, 1), DelayTime::create(0.3f),
                                      Callback::createWeak(this, &SacrificePopUpView::shake), FadeOut::create(0.1f)));
    // Both 5 and 10 get this burst; 10 gets the one below in addition.
    if (isGreat) addParticles(m_hintNode, "ScienceOut_", {1, 2, 3, 4, 5, 6, 7, 8}, {20, 0});
    if (multiplier == greatestLuck) addParticles(m_hintNode, "LevelUp_", {1, 3, 4, 5, 6, 7});
}

// Swells the content by 3 percent and brings it back within 0.2 seconds. It ends at scale 1
// whatever the scale was before, so the node must normally stand at 1.
void SacrificePopUpView::shake() {
    m_totalNode->runAction(Sequence::create(EaseIn::create(ScaleTo::create(0.1f, 1.03f)), EaseIn::create(ScaleTo::create(0.1f, 1))));
}

}
