#pragma once

#include "Classes/model/mail/MailGroups.h"
#include "Classes/view/popup/mail/reports/reportParts.h"

namespace game {

/// The other player in a scouting report or a delivery: portrait, name and a link to the player's tile.
class MailScoutCell : public ReportCell {
public:
    static MailScoutCell* create(const MailInfo* mail) { return initialised(new MailScoutCell, mail); }
    static MailScoutCell* create(const MailResourceHelpInfo& delivery) { return initialised(new MailScoutCell, delivery); }
    bool init(const MailInfo* mail);
    bool init(const MailResourceHelpInfo& delivery);

private:
    void bindLayout(LayoutBinder& layout) override;
    void showUser(const Dictionary* user);
    void showWhatWasScouted(int pointType);
    void setPosPoint(int tileIndex);

    CCSafeObject<Label> m_nameLabel;
    CCSafeObject<CCLabelZD> m_posText, m_contentText;
    CCSafeObject<Node> m_picNode, m_underlineSpr, m_pointNode;
};

}
