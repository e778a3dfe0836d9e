#include "Classes/view/popup/account/developer/RegisterView.h"

#include "Classes/Ext/CCCommonUtils.h"
#include "Classes/Ext/LocalController.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/Ext/texts.h"
#include "Classes/app/ViewTable.h"
#include "Classes/view/popup/account/developer/editBox.h"

namespace game {

namespace {
const ViewEntry<RegisterView> s_entry(
    "RegisterView", [] { return RegisterView::create(); }, true);

constexpr Size boxSize{320, 60};
constexpr int longestText = 512;
constexpr float boxX = 70, fontSize = 20;
}

RegisterView* RegisterView::create() { return initialised(new RegisterView); }

bool RegisterView::init() {
    if (!initWithLayout("RegisterDialog")) return false;
    CCCommonUtils::setButtonTitle(m_btnOk, lang(texts::ok));
    m_mail = addBox(300);
    m_password = addBox(200);
    m_passwordAgain = addBox(100);
    m_mail->setPlaceHolder(lang("client.mailAddress"));
    m_password->setPlaceHolder(lang("client.password"));
    m_passwordAgain->setPlaceHolder(lang("client.passwordAgain"));
    m_mail->setInputMode(EditBox::InputMode::EmailAddress);
    m_password->setInputFlag(EditBox::InputFlag::Password);
    m_passwordAgain->setInputFlag(EditBox::InputFlag::Password);
    return true;
}

void RegisterView::bindLayout(LayoutBinder& layout) {
    BIND_MEMBERS(layout, m_btnOk, m_subNode);
    layout.selector("keyPressedBtnOk", this, &RegisterView::onOk).selector("keyPressedBtnCancel", this, &RegisterView::onCloseClick);
}

EditBox* RegisterView::addBox(float y) {
    EditBox* box = createEditBox(boxSize, "num_text_bg.png", longestText, WHITE, fontSize);
    box->setAnchorPoint(0, 0.5f);
    box->setPosition(boxX, y);
    m_subNode->addChild(box);
    return box;
}

void RegisterView::onOk(Object*, ControlEvent) {
    if (m_password->getText() != m_passwordAgain->getText()) return CCCommonUtils::flyText("password error!");
    defaults()->setStringForKey("custom_uid", m_mail->getText());
    defaults()->flush();
    closeSelf();
}

}
