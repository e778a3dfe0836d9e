#include "Classes/view/popup/account/start/KoreaPermitPopUPView.h"

#include "Classes/Ext/CCCommonUtils.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/app/ViewTable.h"
#include "Classes/app/shell/AppLibHelper.h"
#include "Classes/view/popup/account/start/KoreaTextTab.h"

namespace game {

namespace {
const ViewEntry<KoreaPermitPopUPView> s_entry(
    "KoreaPermitPopUPView",
    [] { return KoreaPermitPopUPView::create("", "", AppLibHelper::getServiceTerms(1), "", AppLibHelper::getServiceTerms(2)); }, true);

constexpr float captionSize = 22;

/// Sets the caption in the system font, because the bitmap font of the player's language may lack Korean letters.
void setCaption(Button* button, const std::string& caption) {
    button->setTitleLabelForState(Label::create(caption, "", captionSize), ControlStateNormal);
    CCCommonUtils::setButtonTitle(button, caption);
}
}

KoreaPermitPopUPView* KoreaPermitPopUPView::create(const std::string& title, const std::string&, const Paragraphs& terms,
                                                   const std::string&, const Paragraphs& privacy) {
    return initialised(new KoreaPermitPopUPView, title, terms, privacy);
}

bool KoreaPermitPopUPView::init(const std::string& title, const Paragraphs& terms, const Paragraphs& privacy) {
    if (!initWithLayout("permit")) return false;
    KoreaTextTab::create(terms, m_viewContainer1);
    KoreaTextTab::create(privacy, m_viewContainer2);
    m_title->setString(title);
    m_title1->setString("게임서비스이용약관");
    m_title2->setString("개인정보취급방침");
    setCaption(m_btn1, "게임 이용 약관에 동의합니다");
    setCaption(m_btn2, "개인 정보 수집 및 이용에 동의합니다");
    return true;
}

void KoreaPermitPopUPView::bindLayout(LayoutBinder& layout) {
    BIND_MEMBERS(layout, m_btn1, m_btn2, m_viewContainer1, m_viewContainer2, m_title, m_title1, m_title2);
    layout.selector("onBtn1Click", this, &KoreaPermitPopUPView::onBtn1Click)
        .selector("onBtn2Click", this, &KoreaPermitPopUPView::onBtn2Click);
}

void KoreaPermitPopUPView::onBtn1Click(Object*, ControlEvent) {
    m_btn1->setEnabled(false);
    checkPermit();
}

void KoreaPermitPopUPView::onBtn2Click(Object*, ControlEvent) {
    m_btn2->setEnabled(false);
    checkPermit();
}

void KoreaPermitPopUPView::checkPermit() {
    if (m_btn1->isEnabled() || m_btn2->isEnabled()) return;
    defaults()->setStringForKey("service_terms_check", "ok");
    defaults()->flush();
    closeSelf();
}

}
