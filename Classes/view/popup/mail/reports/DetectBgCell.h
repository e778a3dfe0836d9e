#pragma once

#include "Classes/view/popup/mail/reports/reportParts.h"

namespace game {

/// The frame with a title around a section of a report. When created, its origin is the lower left corner.
class DetectBgCell : public ReportCell {
public:
    static DetectBgCell* create(const std::string& title) { return initialised(new DetectBgCell, title); }
    bool init(const std::string& title);

    int getBgCellHeight() const { return static_cast<int>(m_bg->getContentSize().height); }
    /// Raises the frame's upper edge until the frame has this height. A higher frame stays unchanged.
    void setBgHeight(float height);
    /// Enlarges the frame for this number of rows. Up to two rows fit without enlarging it.
    void makeRoomFor(int rows, float pitch) { setBgHeight(getBgCellHeight() + (rows - 2) * pitch); }
    void extendDownwards(float way);
    void setTitle(const std::string& title, const std::string& left, const std::string& right);
    void setNumTitle(const std::string& caption, const std::string& number) { setTitle("", caption, number); }
    void addRow(Node* row, Point place);

    CCSafeObject<NineSlice> m_bg;
    CCSafeObject<Node> m_kuangbg, m_titleBG;

private:
    void bindLayout(LayoutBinder& layout) override;

    CCSafeObject<CCLabelZD> m_title, m_title1, m_title2;
};

/// A reward in a section. Unused in the game.
class DetectRewardPreviewCell : public TableViewCell {
public:
    /// For items and generals, `value` is the id; for all other rewards, the amount.
    static DetectRewardPreviewCell* create(int type, int value, int count, bool showAmount);
    void setData(int type, int value, int count, bool showAmount);
};

}
