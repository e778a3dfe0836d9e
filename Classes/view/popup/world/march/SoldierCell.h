#pragma once

#include <string>

#include "Classes/Ext/LayoutOwner.h"

namespace game {

class CCLabelZD;
class CCSliderBar;

/// One kind of soldier in the set-up of a march: how many of them go.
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

    /// Who joins a rally or reinforces a city takes no more than there is room for.
    static int limitOf(int marchType, int maxSoldiers);
    static int chosenTotal();

private:
    using TableViewCell::init;
    void bindLayout(LayoutBinder& layout) override;
    /// As many as are free and the march has room for.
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
