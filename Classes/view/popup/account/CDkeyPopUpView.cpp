/*
 * Redeems a typed gift code. A check that runs on every frame enables the button only while there
 * is text and no request is under way; a tap sends the text to the server, and the answer picks a
 * hint and closes the dialog. `m_isAsking` is the state that the check and the tap share.
 */
#include "Classes/view/popup/account/CDkeyPopUpView.h"

#include "Classes/Ext/CCCommonUtils.h"
#include "Classes/Ext/CCLabelZD.h"
#include "Classes/Ext/LocalController.h"
#include "Classes/Ext/feedback.h"
#include "Classes/Ext/texts.h"
#include "Classes/app/ViewTable.h"
#include "Classes/command/lord/ProfileCommands.h"
#include "Classes/net/answerOf.h"

namespace game {

namespace {
const ViewEntry<CDkeyPopUpView> s_entry(
    "CDkeyPopUpView", [] { return CDkeyPopUpView::create(); }, true);

// Hint for each `result` number in the server's answer. A number that is not listed shows no hint,
// but the dialog still closes.
const std::map<int, const char*> outcomes{
    {0, texts::giftWaitsInMail}, {1, texts::giftCodeIsUnknown}, {2, texts::giftCodeAlreadyUsed}, {3, texts::giftCodeHasExpired}};
}

CDkeyPopUpView* CDkeyPopUpView::create() { return initialised(new CDkeyPopUpView); }

bool CDkeyPopUpView::init() {
    if (!initWithLayout("CDkey")) return false;
    m_editBox->setFontColor(BLACK);
    m_editBox->setPlaceholderFontColor(Color3(122, 100, 70));
    m_editBox->setReturnType(EditBox::ReturnType::Done);
    m_editBox->setInputFlag(EditBox::InputFlag::InitialCapsSentence);
    m_editBox->setPlaceHolder(lang(texts::typeGiftCodeHere));
    CCCommonUtils::setButtonTitle(m_btnOk, lang(texts::ok));
    m_titleTxt->setString(lang(texts::giftCodeTitle));
    m_descTxt->setString(lang(texts::giftCodeExplanation));
    onTapBeside(m_background);
    // The scheduled check first runs on a later frame, so without this call the button would start
    // in the state that the layout gives it.
    checkCanUse(0);
    schedule(&CDkeyPopUpView::checkCanUse, 0);
    return true;
}

void CDkeyPopUpView::bindLayout(LayoutBinder& layout) {
    BIND_MEMBERS(layout, m_background, m_titleTxt, m_descTxt, m_btnOk, m_editBox);
    layout.selector("onBtnOkClick", this, &CDkeyPopUpView::onBtnOkClick).selector("onCloseClick", this, &CDkeyPopUpView::onCloseClick);
}

void CDkeyPopUpView::checkCanUse(float) {
    const bool canSend = !m_editBox->getText().empty() && !m_isAsking;
    if (m_btnOk->isEnabled() != canSend) m_btnOk->setEnabled(canSend);
}

void CDkeyPopUpView::onBtnOkClick(Object*, ControlEvent) {
    // Repeats the test of `checkCanUse`, because the button keeps its state until the next frame,
    // even if the text or `m_isAsking` has just changed.
    if (m_editBox->getText().empty() || m_isAsking) return;
    (new CDkeyRewardCommand(m_editBox->getText()))
        ->sendAndRelease(Outcome(this).raising(m_isAsking).granted(&CDkeyPopUpView::getRewardCallBack));
}

void CDkeyPopUpView::getRewardCallBack(Object* result) {
    const Dictionary* answer = answerOf(result);
    // An empty answer, or one without `result`, is treated like an unknown number.
    const auto outcome = answer && answer->has("result") ? outcomes.find(answer->intForKey("result")) : outcomes.end();
    if (outcome != outcomes.end()) flyHintById(outcome->second);
    // The player may have closed the dialog before the answer came.
    if (isRunning()) closeSelf();
}

}
