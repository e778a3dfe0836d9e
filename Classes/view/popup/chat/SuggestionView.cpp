/*
 * Lets the player write one text and send it. The text moves between the input field and the
 * stored draft: onEnter loads it, while leaving the page or the "draft.keep" notification stores
 * it. It stays in the field during sending, and onSent clears both places once the request is
 * granted.
 */
#include "Classes/view/popup/chat/SuggestionView.h"

#include "Classes/Ext/CCBLoadFile.h"
#include "Classes/Ext/CCCommonUtils.h"
#include "Classes/Ext/CCLabelZD.h"
#include "Classes/Ext/GUI/CCEditText.h"
#include "Classes/Ext/GUI/PageLayout.h"
#include "Classes/Ext/LocalController.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/Ext/feedback.h"
#include "Classes/Ext/texts.h"
#include "Classes/app/ViewTable.h"
#include "Classes/command/chat/ChatCommands.h"
#include "Classes/model/drafts.h"

namespace game {

namespace {
constexpr int longestText = 1024;
constexpr float textWidth = 610, besideText = 300, fontSize = 24;
constexpr const char* draft = "suggestion";

const ViewEntry<SuggestionView> s_entry("SuggestionView", &SuggestionView::create);
}

SuggestionView* SuggestionView::create() { return initialised(new SuggestionView); }

bool SuggestionView::init() {
    if (!initWithLayout("SuggestionView")) return false;
    stretchToWindow({m_BG, m_infoBG}, {m_editNode});
    fitButtonTitle(m_sendBtn, lang(texts::sendMessage));
    m_tips->setString(lang(texts::askToSuggestImprovements));

    // Needs the stretched layout, so it comes after stretchToWindow.
    const float height = getBGHeight() - besideText;
    m_editText = CCEditText::create(Size(textWidth, height), "queue_bg1.png", true);
    m_editText->setAnchorPoint(0, 0.5f);
    // The anchor is halfway up the left side, so half the height puts the lower edge at the node's
    // origin: a height of 700 gives 350. Rounding down keeps the position on a whole number for
    // odd heights.
    m_editText->setPosition(0, std::floor(height / 2));
    m_editText->setFontSize(fontSize);
    m_editText->setFontColor({122, 66, 0});
    m_editText->setMaxLength(longestText);
    m_editText->setReturnType(EditBox::ReturnType::Send);
    m_editText->setInputFlag(EditBox::InputFlag::InitialCapsSentence);
    m_infoNode->addChild(m_editText);
    return true;
}

void SuggestionView::bindLayout(LayoutBinder& layout) {
    BIND_MEMBERS(layout, m_BG, m_infoBG, m_editNode, m_infoNode, m_tips, m_sendBtn);
    layout.selector("onPostBtnClick", this, &SuggestionView::onPostBtnClick);
}

void SuggestionView::onEnter() {
    PopupBaseView::onEnter();
    setTitleName(lang(texts::suggestionsTitle));
    m_editText->setString(drafts::get(draft));
    news()->addObserver(this, &SuggestionView::keepDraft, "draft.keep");
}

void SuggestionView::onExit() {
    // Stored before the base class leaves the page, while the field still holds the text.
    keepDraft();
    PopupBaseView::onExit();
}

void SuggestionView::keepDraft(Object*) { drafts::keep(draft, m_editText->getString()); }

void SuggestionView::onPostBtnClick(Object*, ControlEvent) {
    const std::string& text = m_editText->getString();
    // A text equal to the "write here" prompt counts as nothing written.
    if (isBlank(text) || text == lang(texts::writeHere)) return CCCommonUtils::flyText(lang(texts::writeSuggestionFirst));
    (new SuggestionCommand(text))->sendAndRelease(Outcome(this).disabling(m_sendBtn).granted(&SuggestionView::onSent));
}

void SuggestionView::onSent() {
    // The field must be emptied before keepDraft, which copies it: otherwise the sent text would
    // return on the next visit.
    m_editText->setString("");
    keepDraft();
    CCCommonUtils::flyText(lang(texts::suggestionReceived));
}

}
