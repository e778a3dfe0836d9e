#pragma once

#include <optional>
#include <string>

#include "Classes/Ext/LayoutOwner.h"

namespace game {

class CCClipNode;

/// What a page of the pager shows.
class ArcInfo : public Object {
public:
    std::string kindId, name, picture;
    bool isTrap = false, isLocked = false;
    int index = 0;
    int sheet = 0;  // the common sheet with the kind's pictures
};

/// A page: one kind, as large as the window allows.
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

/// The kinds that a building makes, one a page, turned by a swipe or the arrows.
class ProductionSoldiersSelectList : public Node, public LayoutOwner, public TouchDelegate, public TableViewDataSource {
public:
    /// `kinds` holds ArcInfo. It opens on the first page: the owner turns it, once it listens.
    static ProductionSoldiersSelectList* create(Array* kinds, int, int startPage, int buildingType);
    bool init(Array* kinds, int buildingType);
    void onEnter() override;
    void onExit() override;

    /// Called whenever a page has been chosen; the target is not kept alive.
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
    std::optional<float> m_dragOrigin;  // the pages' offset when the finger began to drag them
};

}
