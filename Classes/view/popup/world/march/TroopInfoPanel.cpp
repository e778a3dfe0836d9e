/*
 * Shows a small panel for one march, with its text and the buttons that the player may use on it.
 * The panel keeps only the march's id and looks the record up when it needs it. A timer renews the
 * text, offers the buttons again when the march changes state, and closes the panel once the march
 * has ended or is gone. A touch outside the buttons closes the panel too.
 */
#include "Classes/view/popup/world/march/TroopInfoPanel.h"

#include "Classes/Ext/CCCommonUtils.h"
#include "Classes/Ext/CCLabelZD.h"
#include "Classes/Ext/LocalController.h"
#include "Classes/Ext/NumberText.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/Ext/feedback.h"
#include "Classes/Ext/texts.h"
#include "Classes/controller/PopupViewController.h"
#include "Classes/controller/world/WorldController.h"
#include "Classes/model/world/MarchInfo.h"
#include "Classes/model/world/WorldCityInfo.h"
#include "Classes/scene/world/WorldMapView.h"
#include "Classes/view/guiExt/PlayerHead.h"
#include "Classes/view/popup/store/use/UseCDToolView.h"
#include "Classes/view/popup/store/use/UseToolView.h"
#include "Classes/view/popup/world/march/TroopInformationView.h"
#include "Classes/view/popup/world/tiles/NewBaseTileInfo.h"
#include "Classes/view/popup/world/worldScreens.h"

namespace game {

using namespace worldScreens;

namespace {
constexpr float refreshSeconds = 0.2f;
// The slots that `offerActions` can fill. `ccTouchBegan` checks only these, so a button offered in
// another slot would not be spared from the touch that closes the panel.
constexpr unsigned usedSlots[] = {1, 4, 5};

bool isErrand(const MarchInfo& march) { return march.mType == MethodScout || march.mType == MethodTrade; }

/// Returns whether the march or, for a rally, the first march that has joined it is the player's own.
bool isThePlayers(const MarchInfo& march) {
    if (march.isOwn() || march.mType != MethodRally) return march.isOwn();
    for (const auto& [uuid, member] : world()->marches)
        if (member.team == march.uuid && uuid != march.uuid) return member.isOwn();
    return false;
}

/// Returns whether the march can be recalled if it is the player's own. A rally counts only if the player leads it.
bool canBeCalledBack(const MarchInfo& march) {
    // A rally can be recalled only while it is on its way out. Other marches can also be recalled
    // at the target. Ownership of those is not checked here, so `offerActions` must do it first.
    if (march.mType == MethodRally) return march.isOwn() && march.leadsRally() && march.sType == MarchInfo::Out;
    return march.sType != MarchInfo::Back;
}

// The line break puts the destination or the countdown on a line of its own. At the target there
// is no state line, so that text stands alone.
std::string stateLine(const MarchInfo& march) {
    if (march.sType == MarchInfo::AtTarget) return "";
    if (march.sType == MarchInfo::Back) return lang(texts::marchIsReturning) + "\n";
    return lang(march.mType == MethodTrade   ? texts::trade
                : march.mType == MethodScout ? texts::scoutPlace
                                             : texts::marchingToTarget) +
           "\n";
}
}

TroopInfoPanel* TroopInfoPanel::create(const std::string& uuid) { return initialised(new TroopInfoPanel(WorldCityInfo(), false), uuid); }

bool TroopInfoPanel::init(const std::string& uuid) {
    m_uuid = uuid;
    const MarchInfo* march = runningMarch();
    if (!march) return false;
    // Only a recall button in slot 1 needs the large panel. Scouts and caravans have theirs in
    // slot 5.
    m_isLarge = canBeCalledBack(*march) && !isErrand(*march);
    if (!NewBaseTileInfo::init(false)) return false;
    playSound("world_march");
    const Size window = windowSize();
    resetPos({window.width / 2, window.height / 2});
    arrangePlate(*march);
    // Fills in the text and the buttons at once instead of after the first interval. `m_state` is
    // still −1, so this call also offers the buttons.
    timeCount(0);
    schedule(&TroopInfoPanel::timeCount, refreshSeconds);
    return true;
}

// A march whose end time equals the current time already counts as ended. The result is looked up
// anew on each call, so callers need not keep a pointer to a record that may disappear.
const MarchInfo* TroopInfoPanel::runningMarch() const {
    const MarchInfo* march = world()->findMarch(m_uuid);
    return march && march->et > world()->getTime() ? march : nullptr;
}

// Moves the parts relative to where they are now, so it must run only once per panel: a second
// call would shift them by another 10.
void TroopInfoPanel::arrangePlate(const MarchInfo& march) {
    m_nameAndAlliance->setString(nameWithAlliance(march.o, march.asn));
    m_tilePoint->setPosition(-5, m_tilePoint->getPositionY() - 10);
    m_infoBG->setPositionY(m_infoBG->getPositionY() - 10);
    m_addNode->setVisible(false);
}

void TroopInfoPanel::offerActions(const MarchInfo& march) {
    setButtonCount();
    if (!isThePlayers(march)) return;
    const bool isReturning = march.sType == MarchInfo::Back;
    offer(4, ButtonSpeedUp, texts::speedUpMarch, &TroopInfoPanel::clickSpeedUp);
    if (isReturning || !isErrand(march)) offer(5, ButtonTroops, texts::troops, &TroopInfoPanel::onMarchInfoClick);
    // Slot 5 never gets two buttons. An outbound scout has its recall button there and no troops
    // button; on the way home it has the troops button and no recall. An outbound attack has
    // troops in slot 5 and recall in slot 1.
    if (canBeCalledBack(march)) offer(isErrand(march) ? 5 : 1, ButtonRecall, texts::recallTroops, &TroopInfoPanel::onCallBackClick);
    for (const unsigned slot : usedSlots) getButton(slot)->setTouchPriority(1);
}

void TroopInfoPanel::timeCount(float) {
    const MarchInfo* march = runningMarch();
    if (!march) return closeThis();
    // Update the buttons: a march that has turned home cannot be recalled.
    if (std::exchange(m_state, march->sType) != march->sType) offerActions(*march);
    const Point target = WorldController::getPointByIndex(march->dp);
    const int left = static_cast<int>(march->et - world()->getTime());
    // For the player's own march, the text gives the coordinates of the target; for another
    // player's, the remaining time.
    m_tilePoint->setString(stateLine(*march) + (march->isOwn() ? lang("client.marchTarget", CC_ITOA(target.x), CC_ITOA(target.y))
                                                               : CCCommonUtils::timeLeftToCountDown(left)));
}

// The timer, a touch and the buttons can all close the panel, so repeated calls are ignored. The
// map stops following only if it still follows this march, as it may have moved on to another.
void TroopInfoPanel::closeThis() {
    if (isClosing()) return;
    NewBaseTileInfo::closeThis();
    if (WorldMapView* map = WorldMapView::instance(); map && map->followedMarch == m_uuid) map->followedMarch.clear();
}

// Accepting the touch leads to `ccTouchEnded`, which closes the panel. A touch on a button in use
// is refused, so that the button can handle it; an unused slot counts as outside.
bool TroopInfoPanel::ccTouchBegan(Touch* touch) {
    return !isClosing() && std::none_of(std::begin(usedSlots), std::end(usedSlots), [&](unsigned slot) {
        return getButtonState(slot) != ButtonNone && isTouchInside(getButton(slot), touch);
    });
}

void TroopInfoPanel::clickSpeedUp(Object*, ControlEvent) {
    playTapSound();
    popups()->openPage(UseCDToolView::create(m_uuid));
    closeThis();
}

void TroopInfoPanel::onMarchInfoClick(Object*, ControlEvent) {
    playTapSound();
    showOnMap(TroopInformationView::create(m_uuid, false));
    closeThis();
}

// A march at its target is cancelled directly, while one under way needs the page for using an
// item, with a separate command for rallies. If the record is gone, nothing is sent, and the next
// `timeCount` closes the panel.
void TroopInfoPanel::onCallBackClick(Object*, ControlEvent) {
    playTapSound();
    const MarchInfo* march = world()->findMarch(m_uuid);
    if (!march) return;
    Dictionary* order = rowOf({{"marchId", m_uuid}});
    if (march->sType == MarchInfo::AtTarget)
        WorldMapView::doAfterMarchCancel(order);
    else
        popups()->openPage(UseToolView::create(march->mType == MethodRally ? "march.cancel.rally" : "march.cancel", order));
    closeThis();
}

}
