#pragma once

#include "Classes/model/mail/MailGroups.h"
#include "Classes/view/popup/mail/reports/reportParts.h"

namespace game {

/// The block with the contents of a report: its sections from top to bottom, depending on the type of mail.
class MailContentCell : public ReportCell {
public:
    /// For a grouped report, `entry` is the entry to show. For other reports, `entry` is null.
    static MailContentCell* create(MailInfo* mail, const MailEntryInfo* entry = nullptr) {
        return initialised(new MailContentCell, mail, entry);
    }
    bool init(MailInfo* mail, const MailEntryInfo* entry);

private:
    void bindLayout(LayoutBinder& layout) override;
    void addRow(Node* row, float gapBelow = 0);
    void initTitle(const std::string& text, float gapBelow);
    void initTitle(const std::string& text, const std::string& value);
    /// `rowRoom` is the height that each row of icons needs in the block.
    void addRewards(const Array* rewards, float rowRoom, bool areLost = false);
    void addSides(Node* attacker, Node* defender);

    void initFightReport();
    void initLeaderInFightReport();
    void initMonsterReport(const MailMonsterInfo& fight);
    void initLostCell(const MailMonsterInfo& fight);
    void initSystemReport();
    void initResHelpContent(const MailResourceHelpInfo& delivery);

    void initDetectReport();
    void initDetectResource(const Dictionary* report);
    void initDetectCityDef(const Dictionary* report);
    void initDetectDefArmy(const Dictionary* report);
    void initDetectHelpArmy(const Dictionary* report);
    void initDetectTraps(const Dictionary* report);

    Ref<MailInfo> m_mail;
    float m_height = 0;
    CCSafeObject<Node> m_baseNode, m_BG9Spr, m_bgNode;
};

}
