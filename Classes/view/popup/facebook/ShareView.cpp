/*
 * Offers a reward for a post about the game and claims it once the post is reported. init lays out
 * the reward cells from a fixed text; the button opens the network's post dialog, or its log-in if
 * the player isn't logged in. The result comes back as a notification, observed from onEnter on,
 * and onFeedResult then requests the reward and closes the dialog.
 */
#include "Classes/view/popup/facebook/ShareView.h"

#include "Classes/Ext/CCCommonUtils.h"
#include "Classes/Ext/CCLabelZD.h"
#include "Classes/Ext/LayoutOwner.h"
#include "Classes/Ext/LocalController.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/Ext/texts.h"
#include "Classes/app/Settings.h"
#include "Classes/app/ViewTable.h"
#include "Classes/app/shell/FBUtilies.h"
#include "Classes/command/quests/GCMRewardCommand.h"
#include "Classes/model/GlobalData.h"
#include "Classes/model/quests/Reward.h"
#include "Classes/view/popup/quests/GCMRewardView.h"

namespace game {

namespace {
const ViewEntry<ShareView> s_entry(
    "ShareView", [] { return ShareView::create(); }, true);

// Entries are separated by "|", and each needs its three fields, kind, id and amount, because
// showRewards reads parts[0] to parts[2] directly.
constexpr const char* rewards = "money,0,1000";
constexpr float rewardStep = 120;

std::string iconOf(const std::string& kind, const std::string& id) {
    if (kind == "gold") return "icon_gold.png";
    if (kind == "money") return CCCommonUtils::getResourceIconByType(REWARD_SILVER);
    if (kind == "wood") return CCCommonUtils::getResourceIconByType(REWARD_WOOD);
    if (kind == "iron") return CCCommonUtils::getResourceIconByType(REWARD_IRON);
    return kind == "general" ? CCCommonUtils::getGeneralPicById(id) : "";
}
}

ShareView* ShareView::create() { return initialised(new ShareView); }

bool ShareView::init() {
    if (!initWithLayout("ShareView")) return false;
    CCCommonUtils::setButtonTitle(m_rewardBtn, lang(texts::shareButton));
    m_rewardTitle->setString(lang(texts::tellYourFriends));
    showRewards();
    return true;
}

void ShareView::onEnter() {
    LayoutPopup::onEnter();
    news()->addObserver(this, &ShareView::onFeedResult, "MFBFeedDialogResult");
}

void ShareView::showRewards() {
    float x = 0;
    for (const std::string& entry : CCCommonUtils::splitString(rewards, "|")) {
        const std::vector<std::string> parts = CCCommonUtils::splitString(entry, ",");
        const std::string icon = iconOf(parts[0], parts[1]);
        if (icon.empty()) continue;
        Node* cell = GCMRewardCell::create(parts[0] == "money" ? "" : parts[0], icon, parts[2]);
        cell->setPositionX(x);
        m_rewardNode->addChild(cell);
        x += rewardStep;
    }
    // Centres the cells around x = 0: two cells leave x at 240, so the node moves to -60 and the
    // cells stand at -60 and 60. A single cell stays at 0.
    m_rewardNode->setPositionX((rewardStep - x) / 2);
}

// After a log-in the player has to press again, since the log-in result isn't observed here.
void ShareView::onRewardClick(Object*, ControlEvent) {
    if (FBUtilies::fbIsLogin())
        FBUtilies::fbPublishFeedDialog("Vornhold", lang(texts::myCastleIsGrowing), lang(texts::buildYoursBesideIt),
                                       data()->updateDownloadUrl, Settings::get("feedPicture"));
    else
        FBUtilies::fbLogin();
}

// Just an Integer other than 1 counts as failure; null or another type goes on to the reward.
void ShareView::onFeedResult(Object* object) {
    if (const auto* result = dynamic_cast<Integer*>(object); result && result->intValue() != 1) return;
    // Keeps a second result from claiming the reward again.
    news()->removeObserver(this, "MFBFeedDialogResult");
    (new GCMRewardCommand("feed.reward", "0"))->sendAndRelease(Outcome().granted([] { ++data()->feedCount; }));
    closeSelf();
}

void ShareView::bindLayout(LayoutBinder& layout) {
    BIND_MEMBERS(layout, m_rewardTitle, m_rewardNode, m_rewardBtn);
    layout.selector("onCloseClick", this, &ShareView::onCloseClick);
    layout.selector("onRewardClick", this, &ShareView::onRewardClick);
}

}
