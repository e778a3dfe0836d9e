#pragma once

#include <string>
#include <vector>

#include "Classes/Ext/LayoutOwner.h"
#include "Classes/view/guiExt/LayoutPopup.h"

namespace game {

class CCLabelZD;
class CCLabelZDTTF;
class CellList;

/// Row for one gift, with the time at which the king gave it.
class KingsGiftHistoryCell : public TableViewCell, public LayoutOwner {
public:
    static KingsGiftHistoryCell* create();
    bool init() override;
    void setData(const std::string& line, const std::string& time);

private:
    void bindLayout(LayoutBinder& layout) override;

    CCSafeObject<Node> m_mainNode;
    CCSafeObject<CCLabelZDTTF> m_contentTxt;
    CCSafeObject<CCLabelZD> m_timeTxt;
};

/// List of the gifts that the king has given, with their receivers.
class GiftGiveHistoryView : public LayoutPopup {
public:
    static GiftGiveHistoryView* create();
    bool init() override;
    void askServer() override;

private:
    struct Line {
        std::string text, time;
        float height;
    };

    void getDataBack(Object* result);
    void bindLayout(LayoutBinder& layout) override;

    CCSafeObject<Node> m_touchNode, m_listNode;
    CCSafeObject<CCLabelZD> m_titleText;
    CellList* m_list = nullptr;
    std::vector<Line> m_lines;
};

}
