#pragma once

#include <string>

#include "Classes/Ext/LayoutOwner.h"

namespace game {

class CCLabelZD;
class CCSliderBar;

/// One type of soldier on the march page, with a control for the number to send.
class SoldierCell : public TableViewCell, public LayoutOwner, public EditBoxDelegate {
public:
    static SoldierCell* create(const std::string& armyId, int count, int marchType, int maxSoldiers) {
        return initialised(new SoldierCell, armyId, count, marchType, maxSoldiers);
    }
    bool init(const std::string& armyId, int count, int marchType, int maxSoldiers);
    void setData(const std::string& armyId, int count, int marchType, int maxSoldiers);
    void refresh();
    void editBoxReturn(EditBox* box) override;
    void editBoxEditingDidEnd(EditBox* box) override { editBoxReturn(box); }

    /// Returns the maximum number of soldiers in the march. `maxSoldiers`, the free room at the target, applies only to joining a rally and
    /// to reinforcing.
    static int limitOf(int marchType, int maxSoldiers);
    static int chosenTotal();

private:
    using TableViewCell::init;
    void bindLayout(LayoutBinder& layout) override;
    /// Selects up to `count` soldiers, as many as are available and fit into the march.
    void choose(int count);
    void showCount(int count);
    void valueChange(Object* sender, ControlEvent event);
    void onSubClick(Object*, ControlEvent) { choose(m_count - 1); }
    void onAddClick(Object*, ControlEvent) { choose(m_count + 1); }

    std::string m_armyId;
    int m_count = 0, m_maxCount = 0, m_marchType = 0, m_maxSoldiers = 0;
    bool m_isShowing = false;
    CCSafeObject<CCLabelZD> m_nameLabel, m_maxLabel;
    CCSafeObject<Node> m_picNode, m_levelNode, m_sliderNode;
    CCSafeObject<CCSliderBar> m_slider;
    CCSafeObject<EditBox> m_editBox;
};

}
