#pragma once

#include "Classes/model/mail/MailInfo.h"
#include "Classes/view/popup/mail/reports/reportParts.h"

namespace game {

// Small cells of a report, each for a single piece of information.

/// One line of text on the background for a victory or a defeat.
class MailLabelCell : public ReportCell {
public:
    static MailLabelCell* create(const std::string& text, bool victory) { return initialised(new MailLabelCell, text, victory); }
    bool init(const std::string& text, bool victory);

private:
    void bindLayout(LayoutBinder& layout) override;

    CCSafeObject<CCLabelZD> m_vicLabel, m_failLabel;
    CCSafeObject<Node> m_vicBg, m_failBG;
};

/// The report's banner, with a stamp if a monster was killed.
class MailPicCell : public ReportCell {
public:
    static MailPicCell* create(const MailInfo* mail) { return initialised(new MailPicCell, mail); }
    bool init(const MailInfo* mail);
    void setKill(bool isFirst);

private:
    void bindLayout(LayoutBinder& layout) override;

    CCSafeObject<Node> m_picNode, m_killNode, m_killSpr, m_firstKillSpr;
};

/// Button that opens a battle's details or collects a notice's reward.
class MailButtonCell : public ReportCell {
public:
    static MailButtonCell* create(MailInfo* mail) { return initialised(new MailButtonCell, mail); }
    bool init(MailInfo* mail);
    void onEnter() override;
    void onExit() override;
    void setButtonEnabled(bool isCollected) { m_button->setEnabled(!isCollected); }

private:
    void bindLayout(LayoutBinder& layout) override;
    void onRewardTaken(Object* mailUid);
    void onbuttonClick(Object* sender, ControlEvent event);

    Ref<MailInfo> m_mail;
    CCSafeObject<Button> m_button;
};

/// The losses in a fight against a monster.
class MailLostCell : public ReportCell {
public:
    /// `allLive` is true if some soldiers were wounded, but none died.
    static MailLostCell* create(const std::string& power, const std::string& survivors, const std::string& fallen, bool allLive,
                                const std::string& total);

private:
    void bindLayout(LayoutBinder& layout) override;

    CCSafeObject<CCLabelZD> m_fightLabel, m_fightNumLabel, m_soldierLabel, m_soldierNumLabel;
    CCSafeObject<CCLabelZD> m_hurtLabel, m_hurtNumLabel, m_lastLabel, m_lastNumLabel;
};

/// The heading of a section in the content block, or of an entry in a grouped report.
class MailContentTitleCell : public ReportCell {
public:
    static MailContentTitleCell* create(const std::string& text) { return initialised(new MailContentTitleCell, text); }
    static MailContentTitleCell* create(const std::string& text, const std::string& value);
    bool init(const std::string& text);
    void setValue(const std::string& value);
    void setKillReward();
    void setFirstBlood();

private:
    void bindLayout(LayoutBinder& layout) override;
    void gild();

    CCSafeObject<CCLabelZD> m_titleLabel, m_bonusLabel, m_valueLabel;
    CCSafeObject<Node> m_killNode, m_goldBg;
};

/// The new king and his alliance.
class ThroneKingCell : public ReportCell {
public:
    static ThroneKingCell* create(const Dictionary* king) { return initialised(new ThroneKingCell, king); }
    bool init(const Dictionary* king);

private:
    void bindLayout(LayoutBinder& layout) override;

    CCSafeObject<Node> m_picNode, m_alianPicNode;
    CCSafeObject<Label> m_nameText, m_AlianNameText;
};

}
