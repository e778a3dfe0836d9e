#pragma once

#include "Classes/view/popup/mail/reports/reportParts.h"

namespace game {

/// A type of soldier in a section of a report. Unused in the game.
class DetectArmyCell : public TableViewCell, public LayoutOwner {
public:
    static constexpr float pitch = 110;

    static DetectArmyCell* create(const std::string& armyId, int count, bool about) {
        return initialised(new DetectArmyCell, armyId, count, about);
    }
    bool init(const std::string& armyId, int count, bool about);
    void setData(const std::string& armyId, int count, bool about);

private:
    void bindLayout(LayoutBinder& layout) override;

    CCSafeObject<CCLabelZD> m_nameText, m_nunText;
    CCSafeObject<Node> m_headPicNode, m_levelNode;
};

/// Row of a report with a name and a number. Unused in the game.
class OccupyLossPreviewCell : public TableViewCell {
public:
    static OccupyLossPreviewCell* create(const std::string& name, int count, bool about);
    void setData(const std::string& name, int count, bool about);
};

}
