#pragma once

#include "Classes/view/popup/mail/reports/reportParts.h"

namespace game {

class MailResourceInfo;

/// Cell for one gathering march: the place, the time and the gathered resources.
class MailResCell : public ReportCell {
public:
    static MailResCell* create(const MailResourceInfo* trip) { return initialised(new MailResCell, trip); }
    bool init(const MailResourceInfo* trip);

private:
    void bindLayout(LayoutBinder& layout) override;
    /// Adds the resources that the march has brought. Returns the cell's height.
    float addLoads(const MailResourceInfo& trip);

    CCSafeObject<Node> m_baseNode, m_bg9Spr, m_underlineSpr, m_touchNode;
    CCSafeObject<CCLabelZD> m_nameLabel, m_pointLabel, m_timeLabel;
    CCSafeObject<Label> m_aliOccupyLabel;
};

}
