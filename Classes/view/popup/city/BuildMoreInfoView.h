#pragma once

#include <string>
#include <vector>

#include "Classes/Ext/LayoutOwner.h"
#include "Classes/view/popup/PopupBaseView.h"

namespace game {

class CCLabelZD;
class RowList;

/// What each level of a building gives, as a table in which the present level stands out.
class BuildMoreInfoView : public PopupBaseView, public LayoutOwner {
public:
    /// With a mode below 0 the id is a building's, else a type of building.
    static BuildMoreInfoView* create(int id, bool = false, int mode = -1);
    bool init(int id, int mode);
    void onEnter() override;
    void onExit() override;
    void askServer() override { updateInfo(); }

    void updateInfo();
    /// Makes the table of a building's `information` and tells its height. "|" parts rows, ";" fields and "*" lines; a line
    /// is a text id and, after commas, up to two numbers for it.
    int analyzeInfo(const std::string& information);

private:
    using PopupBaseView::init;
    void bindLayout(LayoutBinder& layout) override;
    void onCloseClick(Object* sender, ControlEvent event);
    void onCityGrown(Object*);
    /// Their upper edges lie at `top`; gives the height of the highest field.
    float addFields(const std::vector<std::string>& fields, bool isHeader, float top);
    void addRowGround(int row, float top, float height);
    void addColumnLines(int columns, float height);
    /// The left edge of a column; that of the one after the last is the table's width.
    float edgeOf(int column, int columns) const;
    float width() const;

    int m_id = 0, m_mode = -1, m_type = 0, m_level = 0;
    CCSafeObject<Node> m_infoList, m_touchNode, m_table;
    CCSafeObject<CCLabelZD> m_titleText, m_titleLvText;
    CCSafeObject<RowList> m_list;
};

}
