/*
 * Shows an announcement and, if it is editable, lets the player replace it. The given text is
 * first shown in a label, with the field empty. The first touch on the text area ends in
 * ccTouchEnded(), which fills the field with the draft or the alliance's current announcement and
 * clears the label. From then on m_isUntouched is false, and only then do saving and keeping a
 * draft use the field. onSaveClick() sends the text, and onSaved() tidies up after the server's
 * consent.
 */
#include "Classes/view/popup/alliance/AllianceEditAnnounceView.h"

#include "Classes/Ext/CCBLoadFile.h"
#include "Classes/Ext/CCCommonUtils.h"
#include "Classes/Ext/CCLabelZD.h"
#include "Classes/Ext/GUI/InputFieldMultiLine.h"
#include "Classes/Ext/LocalController.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/Ext/feedback.h"
#include "Classes/Ext/texts.h"
#include "Classes/app/ViewTable.h"
#include "Classes/model/alliance/AllianceInfo.h"
#include "Classes/model/drafts.h"
#include "Classes/net/request/alliance.h"

namespace game {

namespace {
// Touch priority of the dialog. Lower values are asked first.
constexpr int beforeField = -1001;
constexpr const char* draft = "alliance.announcement";

const ViewEntry<AllianceEditAnnounceView> s_entry(
    "AllianceEditAnnounceView", [] { return AllianceEditAnnounceView::create(lang(texts::defaultAnnouncement), true); }, true);
}

AllianceEditAnnounceView* AllianceEditAnnounceView::create(const std::string& text, bool isEditable) {
    return initialised(new AllianceEditAnnounceView, text, isEditable);
}

bool AllianceEditAnnounceView::init(const std::string& text, bool isEditable) {
    if (!initWithLayout("AllianceEditAnnounceView")) return false;
    onTapBeside(m_bg);
    m_titleLabel->setString(lang(texts::announcement));
    m_announceTxt->setString(text);
    m_btnSave->setVisible(isEditable);
    fitButtonTitle(m_btnSave, lang(texts::save));
    fitButtonTitle(m_btnEdit, lang(texts::joinAllianceNow));
    // Without the field, m_field stays null and m_isUntouched stays true, which the other methods
    // rely on.
    if (isEditable) addField();
    return true;
}

void AllianceEditAnnounceView::bindLayout(LayoutBinder& layout) {
    BIND_MEMBERS(layout, m_textNode, m_bg, m_btnEdit, m_btnSave, m_titleLabel, m_announceTxt);
    layout.selector("onSaveClick", this, &AllianceEditAnnounceView::onSaveClick);
    layout.selector("onCloseClick", this, &AllianceEditAnnounceView::onCloseClick);
}

void AllianceEditAnnounceView::addField() {
    m_field = InputFieldMultiLine::create({560, 250}, "Alliance_r1234_frame.png", 24);
    m_field->setMaxChars(199);
    m_field->setLineNumber(10);
    m_field->setFontColor({255, 255, 255});
    m_textNode->addChild(m_field);
}

void AllianceEditAnnounceView::onEnter() {
    PopupBaseView::onEnter();
    // The delegate doesn't swallow touches, so the same touch can still reach the field.
    Director::getInstance()->getTouchDispatcher()->addTargetedDelegate(this, beforeField, false);
    news()->addObserver(this, &AllianceEditAnnounceView::keepDraft, "draft.keep");
}

void AllianceEditAnnounceView::onExit() {
    Director::getInstance()->getTouchDispatcher()->removeDelegate(this);
    keepDraft();
    post("msg_alert_alliance_view_close");
    PopupBaseView::onExit();
}

void AllianceEditAnnounceView::keepDraft(Object*) {
    // The flag is checked first because m_field may be null while it is true. Text equal to the
    // announcement is kept as "", which counts as no draft; after a save the two are equal, so
    // this also removes the old draft.
    if (!m_isUntouched) drafts::keep(draft, m_field->getText() == ownAlliance().announce ? "" : m_field->getText());
}

void AllianceEditAnnounceView::ccTouchEnded(Touch* touch) {
    // Only the first touch fills the field; a later one would overwrite what the player has typed.
    if (!m_isUntouched || !m_field || !isTouchInside(m_textNode, touch)) return;
    m_isUntouched = false;
    // A draft from an earlier visit takes precedence over the current announcement.
    const std::string begun = drafts::get(draft);
    m_field->setText(begun.empty() ? ownAlliance().announce : begun);
    // The label would otherwise still show the old text along with the field's.
    m_announceTxt->setString("");
}

void AllianceEditAnnounceView::onSaveClick(Object*, ControlEvent) {
    // An untouched field is empty or missing, so its text must not be sent. Unchanged text needs
    // no request either.
    if (m_isUntouched || m_field->getText() == ownAlliance().announce) return closeSelf();
    request::changeAllianceAnnouncement(m_field->getText(), Outcome(this).disabling(m_btnSave).granted(&AllianceEditAnnounceView::onSaved));
}

/// Called after the alliance's record has received the new text.
void AllianceEditAnnounceView::onSaved() {
    // If the dialog was closed before the answer came, it has kept its text as a draft.
    keepDraft();
    post("msg_change_alliance_announce");
    closeSelf();
    flyHintById(texts::announcementSaved);
}

}
