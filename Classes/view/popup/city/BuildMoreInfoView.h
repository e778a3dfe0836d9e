#pragma once

#include <string>
#include <vector>

#include "Classes/view/guiExt/LayoutPopup.h"

namespace game {

class CCLabelZD;
class RowList;

/// Table with the values of a building at each level; the current level is highlighted.
class BuildMoreInfoView : public LayoutPopup {
public:
    /// With a `mode` below 0, as all callers pass, `id` is a building's id, otherwise a building type.
    static BuildMoreInfoView* create(int id, bool = false, int mode = -1);
    bool init(int id, int mode);
    void onEnter() override;
    void askServer() override { updateInfo(); }

    void updateInfo();
    /// Fills the table from a building's `information` and returns its height. In that text "|" separates rows, ";" separates fields and
    /// "*" lines. A line is a text id, followed by up to two comma-separated numbers for its placeholders.
    int analyzeInfo(const std::string& information);

private:
    using PopupBaseView::init;
    void bindLayout(LayoutBinder& layout) override;
    void onCityGrown(Object*);
    /// Adds the fields of one row with their upper edges at `top`, and returns the height of the highest one.
    float addFields(const std::vector<std::string>& fields, bool isHeader, float top);
    void addRowGround(int row, float top, float height);
    void addColumnLines(int columns, float height);
    /// The x coordinate of a column's left edge. For `column` = `columns`, it is the table's width.
    float edgeOf(int column, int columns) const;
    float width() const;

    int m_id = 0, m_mode = -1, m_type = 0, m_level = 0;
    CCSafeObject<Node> m_infoList, m_touchNode, m_table;
    CCSafeObject<CCLabelZD> m_titleText, m_titleLvText;
    CCSafeObject<RowList> m_list;
};

}
