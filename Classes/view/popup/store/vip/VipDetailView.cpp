/*
 * Shows the player's VIP state above a table with one card per level, and counts down the time
 * that is left. Entering the page first runs refresh, which works out the shown level and starts
 * or stops the timer and particles, and then scrolls the table to the next level. The shown level
 * is shared state: the card sizes, the scroll position and the bonus popup all depend on it, so it
 * must be current before the table is reloaded. The "vip.refresh" message runs refresh again
 * without touching the table.
 */
#include "Classes/view/popup/store/vip/VipDetailView.h"

#include "Classes/Ext/CCCommonUtils.h"
#include "Classes/Ext/CCLabelZD.h"
#include "Classes/Ext/CCLoadSprite.h"
#include "Classes/Ext/GUI/Countdown.h"
#include "Classes/Ext/GUI/TapArea.h"
#include "Classes/Ext/GUI/lists.h"
#include "Classes/Ext/LocalController.h"
#include "Classes/Ext/ParticleController.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/Ext/texts.h"
#include "Classes/app/ViewTable.h"
#include "Classes/controller/PopupViewController.h"
#include "Classes/model/CCRapidXMLParser.h"
#include "Classes/model/GlobalData.h"
#include "Classes/model/PlayerInfo.h"
#include "Classes/model/ServerConfigs.h"
#include "Classes/model/store/VipUtil.h"
#include "Classes/view/guiExt/holdSheets.h"
#include "Classes/view/popup/PopupBaseView.h"
#include "Classes/view/popup/store/use/UseToolView.h"
#include "Classes/view/popup/store/vip/VipDetailCellNew.h"
#include "Classes/view/popup/store/vip/VipDetailTip.h"

namespace game {

namespace {
constexpr int sheet = 508, highestShownLevel = 10;
/// Positions of the particles "VIP-1" and following. The first four are behind the emblem, the others around the time.
constexpr Point particlePlaces[] = {{-500, 0}, {0, 0}, {100, 20}, {-100, 20}, {2, 10}, {0, 70}, {0, -10}, {-100, -20}, {100, -20}, {0, 79}};
constexpr int particlesBehind = 4, behind = -11;

const ViewEntry<VipDetailView> s_entry("VipDetailView", [] { return VipDetailView::create(); });
}

VipDetailView* VipDetailView::create() { return initialised(new VipDetailView); }

bool VipDetailView::init() {
    holdSheets(this, {sheet});
    if (!initWithLayout("VipMainNew")) return false;
    setShowUItype(HudPage);
    CCCommonUtils::setButtonTitle(m_tipBtn, lang(texts::myVipBonuses));
    m_desText2->setString(lang(texts::tapHourglassForTime));
    m_desText3->setString(lang(texts::vipBonuses));
    TapArea::addTo(m_barTouchNode,
                   [] { popups()->openPage(UseToolView::create("use.vip.activity", Dictionary::create(), texts::vipTime)); });
    m_table = addTable(m_listContainer, this);
    // Each entry of the "vip" group counts as one level, so this number sets how many cards the
    // table has.
    m_levels = static_cast<int>(CCRapidXMLParser::getInstance()->getGroupByKey("vip")->count());
    return true;
}

void VipDetailView::bindLayout(LayoutBinder& layout) {
    BIND_MEMBERS(layout, m_tipBtn, m_vipLvText, m_vipLeftTimeText, m_loginDayText, m_desText, m_desText2, m_desText3, m_listContainer,
                 m_barTouchNode, m_introNode, m_addnode, m_vipTimeBg, m_vipCupBg);
    layout.selector("onTipBtnClick", this, &VipDetailView::onTipBtnClick);
}

void VipDetailView::onEnter() {
    PopupBaseView::onEnter();
    setTitleName(lang(texts::vip));
    news()->addObserver(this, &VipDetailView::refresh, "vip.refresh");
    // This must come before showNextLevel, which uses the level set here to find the card to
    // scroll to.
    refresh();
    showNextLevel();
}

void VipDetailView::onExit() {
    // Entering the page again calls refresh, which puts the particles back if VIP is active.
    removeParticles();
    PopupBaseView::onExit();
}

void VipDetailView::askServer() {
    // The level has to be updated before the table reloads, because it decides which card gets the
    // larger size.
    refresh();
    reloadInPlace(m_table);
}

// The player's VIP level and its remaining time

void VipDetailView::refresh(Object*) {
    const bool isActive = now() < data()->playerInfo.vipEndTime;
    m_desText->setString(lang(isActive ? texts::vipIsOn : texts::vipIsOff));
    // The hint follows the status text with a gap of 20, so it has to be placed after that text is
    // set, as the two states differ in width.
    m_desText2->setPositionX(m_desText->getPositionX() + m_desText->getContentSize().width * m_desText->getOriginScaleX() + 20);
    m_loginDayText->setString(lang(
        texts::dailyVipPoints, std::to_string(data()->vipParams[isActive ? vipParams::DailyPoints : vipParams::DailyPointsWithoutVip])));
    m_vipTimeBg->setSpriteFrame(CCLoadSprite::loadResource(isActive ? "vip_time_bg.png" : "vip_time_bg_gray.png"));
    m_vipCupBg->setSpriteFrame(CCLoadSprite::loadResource(isActive ? "vip_shalou.png" : "vip_shalou_gray.png"));
    // The level is kept within 0 to 10. It also serves as the index of the next level's card,
    // since indexes start at 0 and levels at 1: at level 3, index 3 is the card for level 4.
    m_shownLevel = std::clamp(VipUtil::getVipLevel(data()->playerInfo.vipScore), 0, highestShownLevel);
    m_vipLvText->setString(std::to_string(m_shownLevel));
    // Clear the old particles in both cases: refresh can run repeatedly while VIP is active, and
    // they would otherwise pile up.
    removeParticles();
    if (isActive) {
        schedule(&VipDetailView::onTimer, countdownInterval);
        // Show the time at once instead of leaving the old text until the first tick.
        onTimer(0);
        addParticles();
    } else {
        unschedule(&VipDetailView::onTimer);
        m_vipLeftTimeText->setString(lang(texts::vipNotActive));
    }
}

void VipDetailView::onTimer(float) {
    const int left = data()->playerInfo.vipEndTime - now();
    // Once the end time has passed, refresh finds VIP inactive, stops this timer and shows the
    // inactive text, so the two methods do not keep calling each other.
    if (left < 0)
        refresh();
    else
        m_vipLeftTimeText->setString(getTimeStr(left));
}

std::string VipDetailView::getTimeStr(int seconds) {
    // For example, 200000 seconds are 2 days, and the remaining 27200 seconds are shown as
    // 07:33:20.
    const std::string days = seconds >= secondsPerDay ? std::to_string(seconds / secondsPerDay) + " " + lang(texts::daysUnit) + " " : "";
    return days + CCCommonUtils::timeLeftToCountDown(seconds % secondsPerDay);
}

void VipDetailView::addParticles() {
    int number = 0;
    for (Point place : particlePlaces) {
        // The number rises even if a particle cannot be created, so the later ones keep their own
        // names, places and parents.
        Node* particle = ParticleController::createParticle("VIP-" + std::to_string(++number), place);
        if (!particle) continue;
        if (number <= particlesBehind)
            m_introNode->addChild(particle, behind);
        else
            m_addnode->addChild(particle);
        m_particles.push_back(particle);
    }
}

void VipDetailView::removeParticles() {
    // The list holds its own references, so the nodes stay valid while they are detached and are
    // released by the clear below.
    for (Node* particle : m_particles) particle->removeFromParent();
    m_particles.clear();
}

void VipDetailView::onTipBtnClick(Object*, ControlEvent) { popups()->addPopupView(VipDetailTip::create(m_shownLevel)); }

// The cards for the VIP levels

void VipDetailView::showNextLevel() {
    m_table->reloadData();
    // Offsets count from the bottom, where the last level is. With 10 levels and level 3 shown, 6
    // cards lie below the next one, so its middle is at 6 * 137 + 83.5 = 905.5.
    const float middle = static_cast<float>(m_levels - m_shownLevel - 1) * VipDetailCellNew::height + VipDetailCellNew::heightOfNext / 2;
    const float offset = m_listContainer->getContentSize().height / 2 - middle;
    // In a container 600 high, that gives 300 - 905.5 = -605.5. The limits stop the table from
    // scrolling past its ends; with all levels reached the offset would be positive and becomes 0,
    // which shows the last card. The reload above must come first, since the lower limit depends
    // on the content's height.
    m_table->setContentOffset(Point(0, std::max(std::min(offset, 0.0f), m_table->minContainerOffset().y)));
}

Size VipDetailView::tableCellSizeForIndex(TableView*, long index) {
    return {640, index == m_shownLevel ? VipDetailCellNew::heightOfNext : VipDetailCellNew::height};
}

TableViewCell* VipDetailView::tableCellAtIndex(TableView* table, long index) {
    const int level = static_cast<int>(index) + 1;
    // The cast relies on this table holding no other type of cell.
    auto* cell = static_cast<VipDetailCellNew*>(table->dequeueCell());
    if (!cell) return VipDetailCellNew::create(level);
    cell->setData(level);
    return cell;
}

}
