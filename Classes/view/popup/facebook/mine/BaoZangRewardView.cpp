/*
 * Shows what a treasure contained and enters it in the player's data at the same time. `init`
 * hands the item and the gold to one method each, which fills the labels and also books the
 * amount, so merely creating the dialog changes the data. Leaving it then tells the rest of the
 * game to refresh. The second class plays a coin animation chosen by a multiple and removes itself
 * at the end.
 */
#include "Classes/view/popup/facebook/mine/BaoZangRewardView.h"

#include "Classes/Ext/CCBLoadFile.h"
#include "Classes/Ext/CCCommonUtils.h"
#include "Classes/Ext/CCLabelZD.h"
#include "Classes/Ext/CCLoadSprite.h"
#include "Classes/Ext/LocalController.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/Ext/texts.h"
#include "Classes/app/ViewTable.h"
#include "Classes/controller/store/ToolController.h"
#include "Classes/model/CCRapidXMLParser.h"
#include "Classes/model/GlobalData.h"
#include "Classes/model/PlayerInfo.h"

namespace game {

namespace {
const ViewEntry<BaoZangRewardView> s_entry(
    "BaoZangRewardView",
    [] {
        // Example reward for opening the view by its name: one piece of the first item in the
        // goods table, and 50 gold with a multiple of 5.
        Dictionary* item =
            rowOf({{"itemId", CCRapidXMLParser::getInstance()->getGroupByKey("goods")->keys().front()}, {"add", 1}, {"count", 1}});
        return BaoZangRewardView::create(rowOf({{"goods", item}, {"gold", rowOf({{"add", 50}, {"multiple", 5}})}}));
    },
    true);
const ViewEntry<FBOpenBoxAni> s_coins(
    "FBOpenBoxAni", [] { return FBOpenBoxAni::create(5); }, true);
}

BaoZangRewardView* BaoZangRewardView::create(Dictionary* reward) { return initialised(new BaoZangRewardView, reward); }

bool BaoZangRewardView::init(Dictionary* reward) {
    // The reward is tested first, because the code below reads it without further checks.
    if (!reward || !initWithLayout("BaoZangRewardView")) return false;
    // `takeItem` loads its icon as a goods resource, and this releases that group when the dialog
    // is cleaned up.
    setCleanFunction([] { CCLoadSprite::releaseDynamicResourceByType(CCLoadSpriteType_GOODS); });
    onTapBeside(m_clickArea);
    CCCommonUtils::setButtonTitle(m_thankBtn, lang(texts::thankYouButton));
    m_rewardTitle->setString(lang(texts::treasureFound));
    // The gold part disappears if the reward has no gold.
    m_goldPart->setVisible(reward->has("gold"));
    if (const Dictionary* item = reward->dictForKey("goods")) takeItem(item);
    if (const Dictionary* gold = reward->dictForKey("gold")) takeGold(gold);
    return true;
}

void BaoZangRewardView::onEnter() {
    LayoutPopup::onEnter();
    getAnimationManager()->runAnimationsForSequenceNamed("FadeIn");
}

void BaoZangRewardView::onExit() {
    // The reward was booked in `init`, but listeners hear of it now, so their displays change when
    // the dialog goes away.
    post("city_resources_update");
    LayoutPopup::onExit();
}

void BaoZangRewardView::takeItem(const Dictionary* item) {
    const std::string id = item->stringForKey("itemId");
    // `add` is the number shown to the player. The inventory gets `count` and the item's `uuid`
    // instead.
    m_reward2->setString(CCCommonUtils::getNameById(id) + " X " + item->stringForKey("add"));
    m_icon2->addChild(
        CCCommonUtils::setSpriteMaxSize(CCLoadSprite::createSprite(CCCommonUtils::getIcon(id), true, CCLoadSpriteType_GOODS), 100));
    items()->addTool(item->intForKey("itemId"), item->intForKey("count"), item->stringForKey("uuid"));
}

void BaoZangRewardView::takeGold(const Dictionary* gold) {
    m_reward1->setString(gold->stringForKey("add"));
    take(gold, "gold", data()->playerInfo.gold);
    const std::string name = "scrifice_hint_" + gold->stringForKey("multiple") + ".png";
    // A multiple of 5 looks for "scrifice_hint_5.png". With a multiple of 1 or less, or without a
    // matching picture, the amount appears without a badge. The amount has been booked by then, so
    // returning early loses nothing.
    if (gold->intForKey("multiple") <= 1 || !CCLoadSprite::getSF(name)) return;
    Sprite* badge = CCLoadSprite::createSprite(name);
    badge->setScale(0.7f);
    m_goldNode->addChild(badge);
}

void BaoZangRewardView::onThankClick(Object*, ControlEvent) { closeSelf(); }

void BaoZangRewardView::bindLayout(LayoutBinder& layout) {
    BIND_MEMBERS(layout, m_clickArea, m_rewardTitle, m_goldPart, m_goldNode, m_reward1, m_icon2, m_reward2, m_thankBtn);
    layout.selector("onCloseClick", this, &BaoZangRewardView::onCloseClick);
    layout.selector("onThankClick", this, &BaoZangRewardView::onThankClick);
}

FBOpenBoxAni* FBOpenBoxAni::create(int multiple) { return initialised(new FBOpenBoxAni, multiple); }

bool FBOpenBoxAni::init(int multiple) {
    if (!Node::init() || !CCBLoadFile("BaozangCoin", this, this)) return false;
    // Exactly one of these four pictures is visible, and a multiple without its own picture falls
    // back to the first. `m_mutiNode` is added to it above 4: a multiple of 5 shows `m_fiveNode`
    // and `m_mutiNode`, while 3 shows `m_oneNode` alone.
    m_oneNode->setVisible(multiple != 2 && multiple != 5 && multiple != 10);
    m_twoNode->setVisible(multiple == 2);
    m_fiveNode->setVisible(multiple == 5);
    m_tenNode->setVisible(multiple == 10);
    m_mutiNode->setVisible(multiple > 4);
    return true;
}

void FBOpenBoxAni::onEnter() {
    CCAniNode::onEnter();
    // Set the callback before the animation starts, so that its end cannot be missed and the node
    // does not stay behind.
    getAnimationManager()->setAnimationCompletedCallback(this, &FBOpenBoxAni::leave);
    getAnimationManager()->runAnimationsForSequenceNamed("Coin");
}

// The parent may hold the last reference, so nothing may use this node after the call.
void FBOpenBoxAni::leave() { removeFromParent(); }

void FBOpenBoxAni::bindLayout(LayoutBinder& layout) { BIND_MEMBERS(layout, m_mutiNode, m_oneNode, m_twoNode, m_fiveNode, m_tenNode); }

}
