/*
 * Shows the waiting gifts in a dialog, one at a time, with buttons to page through them and to
 * claim the one in view. The list belongs to `GCMRewardController`; the view keeps only the index
 * and id of the current gift and the text to fly up after a claim. Opening, paging and a granted
 * claim all go through `updateInfo`, which corrects the index, fills the dialog and closes it once
 * no gifts are left.
 */
#include "Classes/view/popup/quests/GCMRewardView.h"

#include "Classes/Ext/CCBLoadFile.h"
#include "Classes/Ext/CCCommonUtils.h"
#include "Classes/Ext/CCLabelZD.h"
#include "Classes/Ext/CCLoadSprite.h"
#include "Classes/Ext/LocalController.h"
#include "Classes/Ext/texts.h"
#include "Classes/app/ViewTable.h"
#include "Classes/controller/quests/GCMRewardController.h"
#include "Classes/controller/quests/RewardController.h"

namespace game {

namespace {
constexpr float pictureWidth = 96, cellSpacing = 120, nameFontSize = 20;

// Returns the controller's own list, not a copy, so a later call sees gifts that were added or
// removed.
std::vector<GCMRewardInfo>& gifts() { return GCMRewardController::getInstance()->gifts; }

/// Returns the name of a reward; "" for kinds that the dialog does not show.
std::string nameOf(const std::string& kind, const std::string& id) {
    if (kind == "general") return CCCommonUtils::getNameById(id);
    if (kind != "gold" && kind != "money" && kind != "wood" && kind != "iron") return "";
    RewardController* rewards = prizes();
    // "money" is mapped to its type here; the other kinds are looked up by their own name.
    return rewards->getNameByType(kind == "money" ? REWARD_SILVER : rewards->getTypeByName(kind));
}

Node* makeSample() {
    // Needed before the view is created, because `init` fails while the list is empty.
    gifts() = {{"1", "Welcome back", "Your people have missed you, and have put something aside.", "gold,0,50|wood,0,2000|iron,0,500"},
               {"2", "Harvest feast", "The foresters send their share.", "wood,0,5000"}};
    return GCMRewardView::create();
}
const ViewEntry<GCMRewardView> s_entry("GCMRewardView", &makeSample, true);
}

GCMRewardCell* GCMRewardCell::create(const std::string& name, const std::string& picture, const std::string& number) {
    return initialised(new GCMRewardCell, name, picture, number);
}

bool GCMRewardCell::init(const std::string& name, const std::string& picture, const std::string& number) {
    if (!CCBLoadFile("RewardCell", this, this)) return false;
    m_nameLabel->setFittingString(name, nameFontSize, Size(cellSpacing, 0));
    m_numLabel->setString(number);
    Sprite* sprite = CCLoadSprite::createSprite(picture, true);
    // Scales by width alone and keeps the proportions: a picture 192 wide is drawn at half size.
    sprite->setScale(pictureWidth / sprite->getContentSize().width);
    m_picNode->addChild(sprite);
    return true;
}

void GCMRewardCell::bindLayout(LayoutBinder& layout) { BIND_MEMBERS(layout, m_picNode, m_nameLabel, m_numLabel); }

GCMRewardView* GCMRewardView::create() { return initialised(new GCMRewardView); }

bool GCMRewardView::init() {
    if (gifts().empty() || !initWithLayout("GCMRewardView")) return false;
    CCCommonUtils::setButtonTitle(m_rewardBtn, lang(texts::claimQuestReward));
    updateInfo(0);
    return true;
}

void GCMRewardView::bindLayout(LayoutBinder& layout) {
    BIND_MEMBERS(layout, m_closeBtn, m_rewardBtn, m_leftBtn, m_rightBtn, m_rewardTitle, m_rewardContent, m_rewardNode);
    layout.selector("onCloseClick", this, &GCMRewardView::onCloseView);
    layout.selector("onRewardClick", this, &GCMRewardView::onRewardClick);
    layout.selector("onLeftBtnClick", this, &GCMRewardView::onLeftBtnClick);
    layout.selector("onRightBtnClick", this, &GCMRewardView::onRightBtnClick);
}

void GCMRewardView::updateInfo(int index) {
    const int count = static_cast<int>(gifts().size());
    if (count == 0) return closeSelf();
    // An index outside the list falls back to the first gift. If the last of three gifts is
    // claimed, index 2 is no longer valid among the two that remain, so the dialog shows gift 0.
    m_index = index > 0 && index < count ? index : 0;
    m_leftBtn->setEnabled(m_index > 0);
    m_rightBtn->setEnabled(m_index + 1 < count);
    const GCMRewardInfo& gift = gifts()[m_index];
    // A claim names the gift by this id, not by its position in the list.
    m_actId = gift.actId;
    m_rewardTitle->setString(gift.title);
    m_rewardContent->setString(gift.contents);
    showRewards(gift.reward);
}

void GCMRewardView::showRewards(const std::string& rewards) {
    m_flyText.clear();
    m_rewardNode->removeAllChildren();
    float x = 0;
    for (const std::string& entry : CCCommonUtils::splitString(rewards, "|")) {
        // An entry holds kind, id and amount: "wood,0,2000" gives 2000 of "wood" with id 0.
        const Array* fields = CCCommonUtils::split(entry, ",");
        const std::string kind = fields->stringAt(0), name = nameOf(kind, fields->stringAt(1)), amount = fields->stringAt(2);
        // Kinds without a name are left out and take up no space, except "general" and "money",
        // which are shown even then.
        if (name.empty() && kind != "general" && kind != "money") continue;
        Node* cell = GCMRewardCell::create(name, GCMRewardController::getInstance()->getPicByType(kind, fields->intAt(1)), amount);
        if (!cell) continue;
        cell->setPositionX(x);
        m_rewardNode->addChild(cell);
        m_flyText += "  " + name + "+ " + amount;
        x += cellSpacing;
    }
    // Centres the row on the node's parent position. Three cells stand at 0, 120 and 240 and leave
    // `x` at 360, so the node moves to -120 and the middle cell lands on 0.
    m_rewardNode->setPositionX(-(x - cellSpacing) / 2);
}

void GCMRewardView::onCloseView(Object*, ControlEvent) { closeSelf(); }

void GCMRewardView::onRewardClick(Object*, ControlEvent) {
    // Copies the text, because the player may turn to another gift before the answer comes, and
    // `showRewards` then overwrites `m_flyText`.
    const auto showNext = [this, gained = m_flyText] {
        CCCommonUtils::flyText(gained);
        if (isRunning()) updateInfo(m_index);  // the claimed gift has been removed, so its index now belongs to the next gift
    };
    GCMRewardController::getInstance()->sendReward(m_actId, Outcome(this).disabling(m_rewardBtn).granted(showNext));
}

void GCMRewardView::onLeftBtnClick(Object*, ControlEvent) { updateInfo(m_index - 1); }

// Needs no range check of its own, since `updateInfo` corrects the index and disables the button
// at the last gift.
void GCMRewardView::onRightBtnClick(Object*, ControlEvent) { updateInfo(m_index + 1); }

}
