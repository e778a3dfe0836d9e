/*
 * Shows a mail form with a sender's picture, alliance and name above a text field, and keeps the
 * send button in step with the field. init builds the field and sets the first button state; from
 * onEnter on, the text event runs updateBtnStatus again. That method reads the field itself and
 * ignores the event's object, so both routes share the same rule.
 */
#include "Classes/view/popup/kingdom/KingdomMailView.h"

#include "Classes/Ext/CCCommonUtils.h"
#include "Classes/Ext/CCLabelZD.h"
#include "Classes/Ext/CCLoadSprite.h"
#include "Classes/Ext/GUI/InputFieldMultiLine.h"
#include "Classes/Ext/GUI/PageLayout.h"
#include "Classes/Ext/LayoutOwner.h"
#include "Classes/Ext/LocalController.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/Ext/texts.h"
#include "Classes/app/ViewTable.h"
#include "Classes/controller/PopupViewController.h"
#include "Classes/view/popup/PopupBaseView.h"

namespace game {

namespace {
const ViewEntry<KingdomMailView> s_entry("KingdomMailView", [] { return KingdomMailView::create("g044.png", "Iron Oath", "Aldric"); });
}

KingdomMailView* KingdomMailView::create(const std::string& picture, const std::string& allianceText, const std::string& playerName) {
    return initialised(new KingdomMailView, picture, allianceText, playerName);
}

bool KingdomMailView::init(const std::string& picture, const std::string& allianceText, const std::string& playerName) {
    if (!initWithLayout("KingdomMailView")) return false;
    stretchToWindow({m_bg}, {m_downNode});
    m_contentText->setString(lang(texts::messageText));
    CCCommonUtils::setButtonTitle(m_closeBtn, lang(texts::cancel));
    // The field is made in code and placed in a container from the layout. It takes up to 300
    // characters and is set to five lines.
    m_field = InputFieldMultiLine::create({475, 200}, "UI_Alliance_TextBox.png", 24);
    m_field->setMaxChars(300);
    m_field->setLineNumber(5);
    m_field->setFontColor({63, 44, 27});
    m_contentContainer->addChild(m_field);
    // Limits the picture to 110, so that pictures of different sizes fit the same frame.
    m_iconNode->addChild(CCCommonUtils::setSpriteMaxSize(CCLoadSprite::createSprite(picture), 110));
    m_allianceTxt->setString(allianceText);
    m_playerTxt->setString(playerName);
    // Needs m_field, so it comes after the field is created. The field starts empty, which leaves
    // the button disabled until text is entered.
    updateBtnStatus(nullptr);
    return true;
}

void KingdomMailView::onEnter() {
    LayoutPopup::onEnter();
    news()->addObserver(this, &KingdomMailView::updateBtnStatus, "msg_input_text_event");
    setTitleName(lang(texts::mail));
}

void KingdomMailView::updateBtnStatus(Object*) {
    // Any character counts as text, even a space. The icon is tinted along with the button because
    // it is a separate sprite: white shows its own colours, the brownish grey dims it.
    const bool hasText = !m_field->getText().empty();
    m_sendBtn->setEnabled(hasText);
    m_sprMailIcon->setColor(hasText ? WHITE : Color3{90, 85, 81});
}

void KingdomMailView::onBackClick(Object*, ControlEvent) { popups()->goBackPopupView(); }

void KingdomMailView::bindLayout(LayoutBinder& layout) {
    BIND_MEMBERS(layout, m_bg, m_iconNode, m_playerTxt, m_allianceTxt, m_contentText, m_contentContainer, m_downNode, m_closeBtn, m_sendBtn,
                 m_sprMailIcon);
    layout.selector("onBackClick", this, &KingdomMailView::onBackClick);
}

}
