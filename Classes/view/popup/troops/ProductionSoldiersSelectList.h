#pragma once

#include <optional>
#include <string>

#include "Classes/Ext/LayoutOwner.h"

namespace game {

class CCClipNode;

/// Describes one page of `ProductionSoldiersSelectList`, which shows a type of soldier or trap.
class ArcInfo : public Object {
public:
    std::string kindId, name, picture;
    bool isTrap = false, isLocked = false;
    int index = 0;
    int sheet = 0;  // number of the common sprite sheet with the type's images
};

/// Page with the image of one type of soldier or trap.
class ProductionSoldierCell : public TableViewCell, public LayoutOwner {
public:
    static ProductionSoldierCell* create(ArcInfo* info);
    bool init(ArcInfo* info);
    void setData(ArcInfo* info);

private:
    using TableViewCell::init;
    void bindLayout(LayoutBinder& layout) override;

    CCSafeObject<Node> m_bgNode;
    CCSafeObject<CCClipNode> m_clipNode;
};

/// The types that a building produces, one per page. A swipe or the arrows change the page.
class ProductionSoldiersSelectList : public Node, public LayoutOwner, public TouchDelegate, public TableViewDataSource {
public:
    /// `kinds` contains ArcInfo objects. The list starts at the first page; after `setCallback`, the owner selects another with `gotoPage`.
    static ProductionSoldiersSelectList* create(Array* kinds, int, int startPage, int buildingType);
    bool init(Array* kinds, int buildingType);
    void onEnter() override;
    void onExit() override;

    /// Sets the method that `gotoPage` calls if there are several pages. Does not keep the target alive.
    template <class T>
    void setCallback(T* target, void (T::*method)()) {
        m_callback = Callback::createWeak(target, method);
    }
    void gotoPage(int page);
    int getCurrentPage() const { return m_currentPage; }

    long numberOfCellsInTableView(TableView* table) override;
    Size cellSizeForTable(TableView* table) override;
    TableViewCell* tableCellAtIndex(TableView* table, long index) override;

    bool ccTouchBegan(Touch* touch) override;
    void ccTouchMoved(Touch* touch) override;
    void ccTouchEnded(Touch* touch) override;
    void ccTouchCancelled(Touch* touch) override { ccTouchEnded(touch); }

private:
    using Node::init;
    void bindLayout(LayoutBinder& layout) override;
    int pageCount() const { return static_cast<int>(m_kinds->count()); }
    void showDots();
    void leftPageClick(Object* sender, ControlEvent event);
    void rightPageClick(Object* sender, ControlEvent event);

    CCSafeObject<Array> m_kinds;
    CCSafeObject<Node> m_pageNode, m_listNode;
    CCSafeObject<TableView> m_table;
    CCSafeObject<Callback> m_callback;
    int m_currentPage = 0;
    std::optional<float> m_dragOrigin;  // offset of the pages when the drag began
};

}
