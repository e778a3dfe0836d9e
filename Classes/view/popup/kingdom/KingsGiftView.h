#pragma once

#include <string>
#include <vector>

#include "Classes/Ext/LayoutOwner.h"
#include "Classes/view/guiExt/LayoutPopup.h"

namespace game {

class CCLabelZD;
class CellList;

/// A type of gift package that the king can give.
class KingsGiftInfo : public Object {
public:
    static KingsGiftInfo* create(const Dictionary* entry);
    bool init(const Dictionary* entry);
    float rowHeight() const;

    std::string id, nameId, rewardId;
    CCSafeObject<Array> rewards;
    int usedCount = 0, total = 0;
    bool isOpened = false;
};

/// Row for a gift package. A tap shows or hides its contents.
class KingsGiftCell : public TableViewCell, public LayoutOwner {
public:
    static KingsGiftCell* create();
    bool init() override;
    void setData(const KingsGiftInfo& gift);

private:
    void onGiftClick(Object*, ControlEvent);
    void bindLayout(LayoutBinder& layout) override;

    CCSafeObject<NineSlice> m_bg, m_bg0;
    CCSafeObject<Node> m_iconContainer, m_titleNode;
    CCSafeObject<CCLabelZD> m_nameText, m_numText, m_numText1;
    CCSafeObject<Button> m_giftBtn;
    std::string m_id, m_nameId;
};

/// List of the king's gift packages, with the remaining number of each.
class KingsGiftView : public LayoutPopup {
public:
    static void open();
    static KingsGiftView* create();
    bool init() override;
    void onEnter() override;
    void onExit() override;
    void askServer() override;

private:
    void getDataBack(Object* result);
    void clickCellCallBack(Object* object);
    void onHistoryClick(Object*, ControlEvent);
    void bindLayout(LayoutBinder& layout) override;

    CCSafeObject<NineSlice> m_bg;
    CCSafeObject<Node> m_listContainer;
    CCSafeObject<Button> m_historyBtn;
    CellList* m_list = nullptr;
    std::vector<Ref<KingsGiftInfo>> m_gifts;
};

}
