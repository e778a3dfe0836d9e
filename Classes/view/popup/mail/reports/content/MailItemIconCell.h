#pragma once

#include "Classes/view/popup/mail/reports/reportParts.h"

namespace game {

/// One reward of a report: its icon with name and amount.
class MailItemIconCell : public ReportCell {
public:
    /// `reward` has the keys "type" and "value", or "t" and "v".
    static MailItemIconCell* create(const Dictionary* reward) { return initialised(new MailItemIconCell, reward); }
    bool init(const Dictionary* reward);
    void hideName() { m_nameLabel->setVisible(false); }
    void setLoss();

private:
    void bindLayout(LayoutBinder& layout) override;

    CCSafeObject<Node> m_picNode, m_lossPlate;
    CCSafeObject<CCLabelZD> m_nameLabel, m_numLabel;
};

}
