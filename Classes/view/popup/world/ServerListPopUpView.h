#pragma once

#include <set>
#include <vector>

#include "Classes/Ext/GUI/HFViewport.h"
#include "Classes/view/popup/PopupBaseView.h"

namespace game {

struct ServerListInfo;

/// Shows all kingdoms as islands in a sea. A tap on an island opens the world map of that kingdom.
class ServerListPopUpView : public PopupBaseView, public ITouchDelegate, public TouchDelegate {
public:
    static ServerListPopUpView* create();
    bool init() override;
    void onEnter() override;
    void onExit() override;
    void update(float seconds) override;

    /// Returns the side length of the sea for this number of kingdoms. A length of 2 has room for 3 islands in a row.
    static int gridSizeFor(int kingdoms);
    /// Returns the position in the sea of the island with these grid coordinates.
    static Point getRealPt(Point cell);
    /// Returns the island of this kingdom; null until the island has been drawn.
    Node* getIsland(int kingdom) const { return m_islands->getChildByTag(kingdom); }

    bool ccTouchBegan(Touch* touch) override { return isTouchInside(m_backButton, touch) || isTouchInside(m_title, touch); }
    void ccTouchEnded(Touch* touch) override;
    using ITouchDelegate::onSingleTouchEnd;
    void onSingleTouchEnd(Point position) override;

private:
    int getIndexByPt(Point cell) const;
    Point getPointByIndex(int index) const;
    void addTitle();
    void doWhenDataBack(Object* = nullptr);
    void showBG();
    void refreshServerList(int count);
    void addServerCell(const ServerListInfo& kingdom);
    /// Shows the names of the kingdom and its king.
    void showKing(const ServerListInfo& kingdom);
    void addBanner(const ServerListInfo& kingdom);
    void addLines();
    void gotoWorld();

    HFViewport* m_viewport = nullptr;
    Node *m_content = nullptr, *m_sea = nullptr, *m_paths = nullptr, *m_poles = nullptr, *m_banners = nullptr, *m_islands = nullptr,
         *m_labels = nullptr, *m_marks = nullptr;
    Sprite *m_backButton = nullptr, *m_title = nullptr;
    int m_gridSize = 10, m_chosen = -1;
    std::set<int> m_occupied;
    /// Ids of the kingdoms that are still to be drawn or updated. The last one is next; it is the nearest to the player's own kingdom.
    std::vector<int> m_pending;
};

}
