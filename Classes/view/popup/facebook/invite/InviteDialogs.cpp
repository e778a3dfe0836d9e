/*
 * Fills and wires two popups of the invitation feature: a table of rewards by tier and a yes-or-no
 * warning. Both are made by `create`, which passes its arguments on to `init`. There the layout
 * has to load first, because the texts go into members that `bindLayout` connects. The table is
 * built from a constant array, while the warning keeps two callbacks and runs the one that fits
 * the player's answer once it has closed itself.
 */
#include "Classes/view/popup/facebook/invite/InviteDialogs.h"

#include "Classes/Ext/CCCommonUtils.h"
#include "Classes/Ext/CCLabelZD.h"
#include "Classes/Ext/LayoutOwner.h"
#include "Classes/Ext/LocalController.h"
#include "Classes/Ext/texts.h"
#include "Classes/app/ViewTable.h"
#include "Classes/view/popup/PopupBaseView.h"

namespace game {

namespace {
const ViewEntry<InviteRewardInfoView> s_rewards(
    "InviteRewardInfoView", [] { return InviteRewardInfoView::create(); }, true);
// Null callbacks are allowed here, since `closeWith` tests the callback before it runs it.
const ViewEntry<InviteWarningView> s_warning(
    "InviteWarningView", [] { return InviteWarningView::create(nullptr, nullptr); }, true);

// `purses` counts lots of 100 gold, `second` one-hour speed-ups and `third` the VIP points reward.
// `firstItem` has no count of its own, because `init` shows it with a fixed 2.
struct Tier {
    const char *title, *firstItem;
    int purses, second, third;
};
constexpr Tier tiers[] = {{texts::friendReachesLevelSix, texts::wanderingCharter, 1, 1, 1},
                          {texts::friendReachesLevelTen, texts::supplyChest, 2, 1, 2},
                          {texts::friendReachesLevelFifteen, texts::supplyChest, 3, 2, 3},
                          {texts::friendReachesLevelTwenty, texts::largeSupplyChest, 5, 3, 4}};

/// Returns "100" and the word for gold. The word is taken from the end of another text, after the placeholder for the
/// amount.
std::string purse() {
    // With a text such as "Join and get {0} gold", the part after the brace is " gold", which
    // gives "100 gold". If there is no brace, `npos + 1` wraps to 0 and the whole text follows the
    // number.
    const std::string welcome = lang(texts::joinAllianceForGold);
    return "100" + welcome.substr(welcome.find('}') + 1);
}

std::string times(const std::string& name, int count) { return name + " * " + std::to_string(count); }
}

InviteRewardInfoView* InviteRewardInfoView::create() { return initialised(new InviteRewardInfoView); }

bool InviteRewardInfoView::init() {
    if (!initWithLayout("InviteRewardInfoView")) return false;
    onTapBeside(m_touchNode);
    m_titleLabel->setString(lang(texts::inviteRewards));
    for (std::size_t i = 0; i < std::size(tiers); ++i) {
        // The index links a tier to its labels, so the layout needs at least as many titles, left
        // labels and right labels as `tiers` has entries. The last tier, for example, reads "100
        // gold * 5" and speed-up "* 3" on the left, large chest "* 2" and VIP points "* 4" on the
        // right.
        const Tier& tier = tiers[i];
        m_tierTitles[i]->setString(lang(tier.title));
        m_tierLefts[i]->setString(times(purse(), tier.purses) + "\n" + times(lang(texts::oneHourSpeedUp), tier.second));
        m_tierRights[i]->setString(times(lang(tier.firstItem), 2) + "\n" + times(lang(texts::vipPointsReward), tier.third));
    }
    return true;
}

void InviteRewardInfoView::bindLayout(LayoutBinder& layout) {
    BIND_MEMBERS(layout, m_touchNode, m_titleLabel);
    layout.members("m_tierTitle", m_tierTitles).members("m_tierLeft", m_tierLefts).members("m_tierRight", m_tierRights);
    layout.selector("onCloseClick", this, &InviteRewardInfoView::onCloseClick);
}

InviteWarningView* InviteWarningView::create(Callback* yes, Callback* no) { return initialised(new InviteWarningView, yes, no); }

bool InviteWarningView::init(Callback* yes, Callback* no) {
    if (!initWithLayout("InviteWarningView")) return false;
    m_yesCallback = yes;
    m_noCallback = no;
    onTapBeside(m_touchNode, [this] { closeWith(m_noCallback); });
    m_titleLabel->setString(lang(texts::myInviter));
    m_infoLabel->setString(lang(texts::askToConnectWithoutReward));
    CCCommonUtils::setButtonTitle(m_okBtn, lang(texts::connectAccountNow));
    CCCommonUtils::setButtonTitle(m_cancelBtn, lang(texts::cancel));
    return true;
}

// The callback is passed by value, so it stays held after `closeSelf`, even if closing releases
// this dialog and its members. Closing first also means that the callback does not run underneath
// the open warning.
void InviteWarningView::closeWith(CCSafeObject<Callback> callback) {
    closeSelf();
    if (callback) callback->execute();
}

void InviteWarningView::onOKClick(Object*, ControlEvent) { closeWith(m_yesCallback); }

void InviteWarningView::onCancelClick(Object*, ControlEvent) { closeWith(m_noCallback); }

void InviteWarningView::bindLayout(LayoutBinder& layout) {
    BIND_MEMBERS(layout, m_touchNode, m_titleLabel, m_infoLabel, m_cancelBtn, m_okBtn);
    layout.selector("onCancelClick", this, &InviteWarningView::onCancelClick);
    layout.selector("onOKClick", this, &InviteWarningView::onOKClick);
}

}
