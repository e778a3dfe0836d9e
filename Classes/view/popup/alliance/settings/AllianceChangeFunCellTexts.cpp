/*
 * Carries an alliance's texts from edit boxes through server requests back to the labels. The
 * introduction box exists from onEditClick() until onSaveClick(), which shows the new text before
 * the answer comes; a failure leads to goOnWriting(), which restores the old label and reopens the
 * box from a draft. Name and tag share m_nameBox and m_nameCheck, and m_section decides which of
 * the two is edited. The record in m_alliance supplies the texts to compare with or fall back on.
 */
#include "Classes/view/popup/alliance/settings/AllianceChangeFunCell.h"

#include "Classes/Ext/CCBLoadFile.h"
#include "Classes/Ext/CCLabelZD.h"
#include "Classes/Ext/LocalController.h"
#include "Classes/Ext/NumberText.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/Ext/feedback.h"
#include "Classes/Ext/texts.h"
#include "Classes/model/GlobalData.h"
#include "Classes/model/ServerConfigs.h"
#include "Classes/model/alliance/AllianceInfo.h"
#include "Classes/model/drafts.h"
#include "Classes/model/rules/limits.h"
#include "Classes/net/request/alliance.h"
#include "Classes/view/popup/YesNoDialog.h"
#include "Classes/view/popup/alliance/AllianceNameCheck.h"
#include "Classes/view/popup/alliance/allianceWidgets.h"

namespace game {

// This file contains the editors for the alliance's introduction, name and tag.

namespace {
int namePrice() { return data()->allianceCost[allianceCost::Name]; }
/// Returns the price for changing the alliance's tag. The first change is free.
int tagPrice(const AllianceInfo& alliance) { return alliance.abbrRename ? data()->allianceCost[allianceCost::Tag] : 0; }
}

// Both editors are bound to the same set of fields, so addNameBox() can serve either one.
void AllianceChangeFunCell::bindNames(LayoutBinder& layout) {
    layout.member("m_inputNameNode", m_name.input).member("m_nameOKNode", m_name.marks);
    layout.member("m_nameTip2", m_name.verdict).member("m_modifyBtn", m_name.button);
    layout.member("m_inputAbbrNode", m_tag.input).member("m_abbrOKNode", m_tag.marks);
    layout.member("m_abbrTip2", m_tag.verdict).member("m_modifyAbbrBtn", m_tag.button);
}

void AllianceChangeFunCell::setTexts() {
    fitButtonTitle(m_btnEdit, lang(texts::edit));
    fitButtonTitle(m_btnSave, lang(texts::save));
    // There is no edit box yet, and onSaveClick() uses m_introBox without a test, so the button
    // stays off until onEditClick() has run.
    m_btnSave->setEnabled(false);
    m_tipResuitTxt->setString(lang(texts::whatOpenRecruitingDoes));
    m_nameTip1->setString(lang(texts::typeNewName));
    m_modifyNameTxt->setString(lang(texts::change));
    m_nameGoldTxt->setString(CC_CMDITOA(namePrice()));
    m_abbrTip1->setString(lang(texts::typeNewTag));
    m_allianceLangIntr->setString(lang(texts::tapMembersLanguage));
}

// Editing the introduction

void AllianceChangeFunCell::onEditClick(Object*, ControlEvent) {
    m_introBox = allianceWidgets::addDarkEditBox(m_announceNode, {540, 40}, "tongyong_bg07.png", 199, 20);
    const std::string begun = drafts::get(draft());
    m_introBox->setText(begun.empty() ? m_alliance->intro : begun);
    m_btnEdit->setEnabled(false);
    m_btnSave->setEnabled(true);
    m_announceTxt->setVisible(false);
}

void AllianceChangeFunCell::onSaveClick(Object*, ControlEvent) {
    m_btnEdit->setEnabled(true);
    m_btnSave->setEnabled(false);
    m_announceTxt->setVisible(true);
    m_announceTxt->setString(m_introBox->getText());
    // The text is copied before the box goes away, since the failure handler needs it when the
    // answer arrives.
    const std::string text = m_introBox->getText();
    request::changeAllianceIntroduction(
        text, Outcome(this).blocking().granted(&AllianceChangeFunCell::saveSuccess).failed([this, text] { goOnWriting(text); }));
    // The box is a child of this node, so the pointer must be cleared with it: goOnWriting() and
    // keepDraft() take a set m_introBox as a box in use.
    m_announceNode->removeAllChildren();
    m_introBox = nullptr;
    drafts::keep(draft(), "");
}

// Undoes the early label change of onSaveClick(). If the player has opened another box in the
// meantime, that box is left alone; otherwise the text is stored as the draft first, because
// onEditClick() fills the new box from there.
void AllianceChangeFunCell::goOnWriting(const std::string& text) {
    m_announceTxt->setString(m_alliance->intro);
    if (m_introBox) return;
    drafts::keep(draft(), text);
    onEditClick(nullptr, ControlEventTouchUpInside);
}

// The uid in the key keeps the draft for one alliance from turning up in another.
std::string AllianceChangeFunCell::draft() const { return "introduction." + m_alliance->uid; }

void AllianceChangeFunCell::keepDraft(Object*) {
    // Text equal to the stored introduction is no draft, so it clears the entry. Without an open
    // box the entry stays as it is.
    if (m_introBox) drafts::keep(draft(), m_introBox->getText() == m_alliance->intro ? "" : m_introBox->getText());
}

void AllianceChangeFunCell::saveSuccess() {
    flyHintById(texts::introductionSaved);
    followRecord();
}

// Editing the name and the tag

void AllianceChangeFunCell::addNameBox() {
    const NameEditor& editor = m_section == Name ? m_name : m_tag;
    m_nameBox = allianceWidgets::addDarkEditBox(editor.input, {262, 54}, "tongyong_toumingdi_07.png",
                                                m_section == Name ? rules::longestAllianceName : rules::longestAllianceTag);
    m_nameBox->setDelegate(this);
    const auto kind = m_section == Name ? AllianceNameCheck::Name : AllianceNameCheck::Tag;
    m_nameCheck = AllianceNameCheck::create(kind, m_nameBox, editor.verdict, editor.marks, editor.button);
}

void AllianceChangeFunCell::editBoxTextChanged(EditBox*, const std::string&) {
    if (m_section >= RankTitles) return checkTitles();
    m_nameCheck->check();
}

void AllianceChangeFunCell::onNameModifyClick(Object*, ControlEvent) {
    if (!m_nameBox || !affords(namePrice())) return;
    request::renameAlliance(m_nameBox->getText(), namePrice(), Outcome(this).granted(&AllianceChangeFunCell::saveNameSuccess));
}

void AllianceChangeFunCell::saveNameSuccess() {
    flyHintById(texts::allianceNameChanged);
    if (m_nameCheck) m_nameCheck->clear();
}

void AllianceChangeFunCell::showTagPrice() {
    // While the free change is unused, the button carries its own title and the labels for word
    // and price are blank; afterwards it is the reverse.
    const bool isFree = m_alliance->abbrRename == 0;
    fitButtonTitle(m_tag.button, isFree ? lang(texts::freeOfCharge) : "");
    m_modifyAbbrTxt->setString(isFree ? "" : lang(texts::change));
    m_abbrGoldTxt->setString(isFree ? "" : CC_CMDITOA(tagPrice(*m_alliance)));
    m_brifGold->setVisible(!isFree);
}

void AllianceChangeFunCell::onModifyAbbrClick(Object*, ControlEvent) {
    if (!m_nameBox || !affords(tagPrice(*m_alliance))) return;
    const std::string tag = m_nameBox->getText();
    // An empty or unchanged tag stops here, so it cannot use up the free change or cost the price.
    if (tag.empty() || tag == m_alliance->abbr) return;
    request::changeAllianceAbbreviation(tag, tagPrice(*m_alliance), Outcome(this).granted(&AllianceChangeFunCell::modifyAbbrSuccess));
}

void AllianceChangeFunCell::modifyAbbrSuccess() {
    flyHintById(texts::allianceTagChanged);
    // Set before showTagPrice(), which reads it, and only once the change is granted, so a refused
    // first change remains free.
    m_alliance->abbrRename = 1;
    showTagPrice();
    if (m_nameCheck) m_nameCheck->clear();
}

}
