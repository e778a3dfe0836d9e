/*
 * Shows a carousel of flags and requests the centred one as the alliance's new flag. When the
 * carousel settles on a page, setSelectFlage() turns its position into a picture name in m_chosen
 * and enables the button if that differs from the current flag. A tap on the button checks right,
 * choice and price before the request, and a granted change is announced by message before the
 * dialog closes.
 */
#include "Classes/view/popup/alliance/settings/AllianceCheckView.h"

#include "Classes/Ext/CCCommonUtils.h"
#include "Classes/Ext/CCLabelZD.h"
#include "Classes/Ext/LocalController.h"
#include "Classes/Ext/NumberText.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/Ext/feedback.h"
#include "Classes/Ext/texts.h"
#include "Classes/app/ViewTable.h"
#include "Classes/controller/PopupViewController.h"
#include "Classes/controller/alliance/AllianceManager.h"
#include "Classes/model/GlobalData.h"
#include "Classes/model/ServerConfigs.h"
#include "Classes/model/alliance/AllianceInfo.h"
#include "Classes/model/alliance/RankType.h"
#include "Classes/net/request/alliance.h"
#include "Classes/view/popup/YesNoDialog.h"
#include "Classes/view/popup/alliance/allianceScreens.h"
#include "Classes/view/popup/alliance/settings/AllianceFlagList.h"

namespace game {

namespace {
constexpr int dimming = 180, knownFlags = 15;

// The configured maximum is capped at 15: a limit of 20 offers 15 flags, a limit of 8 offers 8.
// With 0 the carousel is not created, and init() fails.
int offeredFlags() { return std::min(knownFlags, data()->playerMaxParams[playerMaxParams::Flags]); }

const ViewEntry<AllianceCheckView> s_entry(
    "AllianceCheckView", [] { return AllianceCheckView::create(); }, true);
}

AllianceCheckView* AllianceCheckView::create() { return initialised(new AllianceCheckView); }

bool AllianceCheckView::init() {
    if (!initWithLayout("AllianceCheckView")) return false;
    setModelLayerOpacity(dimming);
    onTapBeside(m_bgNode1);
    m_chosen = ownAlliance().icon;
    return flagView();
}

void AllianceCheckView::bindLayout(LayoutBinder& layout) {
    BIND_MEMBERS(layout, m_bgNode1, m_flagList, m_btnChange, m_goldTxt, m_btnTxt);
    layout.selector("onChangeClick", this, &AllianceCheckView::onChangeClick);
}

bool AllianceCheckView::flagView() {
    m_btnTxt->setString(lang(texts::change));
    m_goldTxt->setString(CC_CMDITOA(allianceScreens::flagPrice()));
    m_btnChange->setEnabled(false);
    Array* positions = Array::create();
    for (int i = 0; i < offeredFlags(); ++i) positions->addObject(String::create(CC_ITOA(i)));
    m_carousel = AllianceFlagList::create(positions);
    if (!m_carousel) return false;
    // The carousel is a child of this dialog, so a plain `this` suffices; an owning reference
    // would keep both alive in a circle.
    m_carousel->setCallback([this] { setSelectFlage(); });
    m_flagList->addChild(m_carousel);
    return true;
}

void AllianceCheckView::onEnter() {
    PopupBaseView::onEnter();
    news()->addObserver(this, &AllianceCheckView::changeViewCloseCallBack, "msg_change_pop_layer_close_other");
}

std::function<void()> AllianceCheckView::getReopening() const {
    return [] { popups()->addPopupView(create()); };
}

void AllianceCheckView::setSelectFlage() {
    playTapSound();
    // Positions count from 0 and picture indices from 1, so position 0 gives picture 1.
    m_chosen = CCCommonUtils::getPicByIndex(m_carousel->getCurrentPosition() + 1, true);
    m_btnChange->setEnabled(m_chosen != ownAlliance().icon);
}

void AllianceCheckView::onChangeClick(Object*, ControlEvent) {
    if (!alliances()->hasRight(RIGHT_FLAG)) return CCCommonUtils::flyText(lang(texts::rankCannotChangeFlag));
    if (m_chosen == ownAlliance().icon) return flyHintById(texts::alreadySelected);
    if (m_chosen.empty()) return;
    if (!affords(allianceScreens::flagPrice())) return;
    // The name is turned back into its index with the same second argument as in setSelectFlage(),
    // so the two conversions match.
    request::changeAllianceFlag(CCCommonUtils::getIndexByPic(m_chosen, true), Outcome(this).granted(&AllianceCheckView::saveSuccess));
}

void AllianceCheckView::saveSuccess() {
    post("msg_change_alliance_icon");
    closeSelf();
}

}
