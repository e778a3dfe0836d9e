#pragma once

#include <string>
#include <vector>

#include "Classes/Ext/LayoutOwner.h"
#include "Classes/view/guiExt/LayoutPopup.h"

namespace game {

class CCLabelZD;
class CCLabelZDTTF;
class CellList;

/// Row for a friend's help, with the time since then.
class FBHelpRecordCell : public TableViewCell, public LayoutOwner {
public:
    static FBHelpRecordCell* create();
    bool init() override;
    void setData(const Dictionary* record);

private:
    void bindLayout(LayoutBinder& layout) override;

    CCSafeObject<CCLabelZDTTF> m_descTxt;
    CCSafeObject<CCLabelZD> m_timeTxt;
};

/// List of the friends who have helped in the gold mine. Unused in the game.
class FBHelpRecordView : public LayoutPopup {
public:
    static FBHelpRecordView* create();
    bool init() override;
    void onEnter() override;
    void askServer() override;

private:
    void takeRecords(Object* result);
    void bindLayout(LayoutBinder& layout) override;

    CCSafeObject<NineSlice> m_viewBg;
    CCSafeObject<CCLabelZD> m_rewardTitle, m_tip;
    CCSafeObject<Node> m_infoList;
    CellList* m_list = nullptr;
    std::vector<CCSafeObject<Dictionary>> m_records;
};

}
