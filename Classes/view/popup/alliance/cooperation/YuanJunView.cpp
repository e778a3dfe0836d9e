#include "Classes/view/popup/alliance/cooperation/YuanJunView.h"

#include "Classes/Ext/CCBLoadFile.h"
#include "Classes/Ext/CCLabelZD.h"
#include "Classes/Ext/LocalController.h"
#include "Classes/Ext/NumberText.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/Ext/texts.h"
#include "Classes/Ext/values.h"
#include "Classes/controller/PopupViewController.h"
#include "Classes/controller/alliance/AllianceManager.h"
#include "Classes/model/GlobalData.h"
#include "Classes/model/PlayerInfo.h"
#include "Classes/model/alliance/AllianceInfo.h"
#include "Classes/model/alliance/RankType.h"
#include "Classes/view/guiExt/PlayerHead.h"
#include "Classes/view/popup/alliance/cooperation/YuanJunTipView.h"

namespace game {

YuanJunView* YuanJunView::create() { return initialised(new YuanJunView); }

// Defined here because the header only declares `PlayerInfo`, and destroying the `Ref`s in
// `m_members` needs the complete class.
YuanJunView::~YuanJunView() = default;

bool YuanJunView::init() {
    if (!load("AllianceMarket")) return false;
    m_noAllianeNode->setVisible(false);
    // Show a placeholder row until the members are loaded.
    const Ref<PlayerInfo> placeholder = adopt(new PlayerInfo);
    // These values only fill the row and belong to no real member. `updateInfo` clears the list
    // before it adds anyone.
    placeholder->name = "123";
    placeholder->allianceInfo->uid = "111";
    m_members = {placeholder};
    m_table->reloadData();
    return true;
}

void YuanJunView::bindLayout(LayoutBinder& layout) {
    AllianceListPage::bindLayout(layout);
    BIND_MEMBERS(layout, m_infoTxt);
}

void YuanJunView::onEnter() {
    AllianceListPage::onEnter();
    showTitle(lang(texts::helpAnAlly), HudPlainPage);
}

// Rebuilds the whole list from `AllianceManager` without asking the server, so the members must
// have been loaded before.
void YuanJunView::updateInfo() {
    m_members.clear();
    // One pass per rank groups the members from `RANK_RECRUIT` up to `RANK_LEADER`. Within a rank
    // they keep the order of the manager's container. The player is left out, and so is a member
    // whose rank lies outside this range.
    for (int rank = RANK_RECRUIT; rank <= RANK_LEADER; ++rank)
        for (const auto& [uid, member] : alliances()->members)
            if (member->rank == rank && uid != data()->playerInfo.uid) m_members.push_back(member);
    m_table->reloadData();
    // The text is set to "" when there are members, because an earlier call may have left the
    // message there.
    m_infoTxt->setString(m_members.empty() ? lang(texts::nobodyElseHere) : "");
}

TableViewCell* YuanJunView::tableCellAtIndex(TableView*, long index) { return rowWith<YuanJunCell>(m_members[index].get()); }

YuanJunCell* YuanJunCell::create(const PlayerInfo* member) { return initialised(new YuanJunCell, member); }

bool YuanJunCell::init(const PlayerInfo* member) {
    if (!CCBLoadFile("AllianceMarketCell", this, this)) return false;
    fitButtonTitle(m_btnHelp, lang(texts::reinforcements));
    setData(member);
    return true;
}

void YuanJunCell::bindLayout(LayoutBinder& layout) {
    BIND_MEMBERS(layout, m_head, m_nameTxt, m_powerTxt, m_btnHelp);
    layout.selector("onBtnHelpClick", this, &YuanJunCell::onBtnHelpClick);
}

void YuanJunCell::setData(const PlayerInfo* member) {
    // The tile is copied when the row is filled. If the member's city moves later, the button uses
    // the old tile until `setData` runs again.
    m_tile = member->pointId;
    PlayerHead::showIn(m_head, 85, member->pic, member->uid, member->picVer);
    m_nameTxt->setString(member->name);
    m_powerTxt->setString(lang(texts::powerOfPlayer, CC_CMDITOA(largeNumber(member->power))));
}

// The dialog itself asks the server how much room there is, so the row needs to pass only the
// tile.
void YuanJunCell::onBtnHelpClick(Object*, ControlEvent) { popups()->addPopupView(YuanJunTipView::create(m_tile)); }

}
