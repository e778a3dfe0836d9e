/*
 * Fills a dialog that explains the turret's shells and shows how many the player holds. All texts
 * are set once in `init`, and the buy button replaces the dialog with the purchase page for the
 * same item.
 */
#include "Classes/view/popup/city/ShellInfoView.h"

#include "Classes/Ext/CCCommonUtils.h"
#include "Classes/Ext/CCLabelZD.h"
#include "Classes/Ext/LocalController.h"
#include "Classes/Ext/NumberText.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/Ext/texts.h"
#include "Classes/app/ViewTable.h"
#include "Classes/controller/PopupViewController.h"
#include "Classes/controller/store/ToolController.h"
#include "Classes/model/store/ItemIds.h"
#include "Classes/view/guiExt/labelRows.h"
#include "Classes/view/popup/store/use/BatchBuyItemView.h"
#include "Classes/view/popup/troops/troopScreens.h"

namespace game {

namespace {
constexpr float pictureSize = 110, gap = 8;
constexpr Color3 buyColor{143, 236, 239};

const ViewEntry<ShellInfoView> s_entry("ShellInfoView", &ShellInfoView::create, true);
}

ShellInfoView* ShellInfoView::create() { return initialised(new ShellInfoView); }

bool ShellInfoView::init() {
    if (!initWithLayout("ShellInfoViewCCB")) return false;
    // A tap outside this node closes the dialog.
    onTapBeside(m_touchNode);
    CCCommonUtils::setButtonTitle(m_buyBtn, lang(texts::getItem));
    CCCommonUtils::setButtonTitleColor(m_buyBtn, buyColor);
    m_titleTTF->setString(lang(texts::turret));
    m_infoTTF->setString(lang(texts::whatShellsDo));
    m_numInfoTTF->setString(lang(texts::shells) + ":");
    // The number is read only here, so it does not follow changes while the dialog is open.
    m_numTTF->setString(CC_CMDITOA(items()->getToolInfoById(itemIds::shell).getCNT()));
    // The number is placed by the caption before it, so this must come after the caption has its
    // text.
    placeAfter(m_numTTF, m_numInfoTTF, gap);
    // The item's "icon" property has no file extension, so it is added here.
    showPictureIn(m_picNode, CCCommonUtils::getPropById(std::to_string(itemIds::shell), "icon") + ".png", pictureSize);
    return true;
}

void ShellInfoView::bindLayout(LayoutBinder& layout) {
    BIND_MEMBERS(layout, m_touchNode, m_picNode, m_buyBtn, m_titleTTF, m_numInfoTTF, m_numTTF, m_infoTTF);
    // `onCloseClick` is inherited; only the buy button has a handler of its own here.
    layout.selector("onBuyClick", this, &ShellInfoView::onBuyClick).selector("onCloseClick", this, &ShellInfoView::onCloseClick);
}

void ShellInfoView::onBuyClick(Object*, ControlEvent) {
    // Nothing after this line uses a member, so the page can still be opened if closing releases
    // the dialog.
    closeSelf();
    popups()->openPage(BatchBuyItemView::create(itemIds::shell, 0));
}

}
