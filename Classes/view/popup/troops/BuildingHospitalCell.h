#pragma once

#include <string>

#include "Classes/Ext/LayoutOwner.h"

namespace game {

class CCLabelZD;
class CountChooser;
class TreatInfo;

/// The wounded soldiers of one type, with a control for the number to heal.
class BuildingHospitalCell : public TableViewCell, public LayoutOwner {
public:
    static BuildingHospitalCell* create(TreatInfo* wounded, int buildingId);
    bool init(TreatInfo* wounded, int buildingId);
    /// `wounded` is null for an empty row.
    void setData(TreatInfo* wounded);

private:
    using TableViewCell::init;
    void bindLayout(LayoutBinder& layout) override;
    void onChosen();
    void onAddClick(Object* sender, ControlEvent event);
    void onSubClick(Object* sender, ControlEvent event);
    void onInfoClick(Object* sender, ControlEvent event);
    void onFireClick(Object* sender, ControlEvent event);

    std::string m_kindId;  // the soldier type's id; not a pointer, because a new log-in replaces the TreatInfo records
    int m_buildingId = 0;
    CCSafeObject<CountChooser> m_count;
    CCSafeObject<Node> m_bg, m_armyIconContainer, m_sliderContainer, m_editBoxNode;
    CCSafeObject<CCLabelZD> m_nameText, m_numMaxText;
};

}
