#pragma once

#include <functional>
#include <string>
#include <vector>

#include "Classes/Ext/CCSafeObject.h"
#include "Classes/Ext/LayoutOwner.h"

namespace game {

class CCLabelZD;
class ScrollTableViewVek;
struct BuildingJob;

/// What an entry of the arc shows.
struct ArcInfoVek {
    std::string name, picture;
    std::string dataId;  // its row in the tables
};

/// An entry: smaller, darker and lower the farther it is from the middle. The chosen one tells what its building needs.
class ArcScrollCellVek : public Node, public LayoutOwner {
public:
    static ArcScrollCellVek* create(const ArcInfoVek& info);
    bool init(const ArcInfoVek& info);
    /// Takes its look for so many points from the middle.
    void follow(float distance);
    bool holds(const Touch* touch) const;
    /// Shows the building that must stand first and the costs, as things are now.
    void updateCondition(int plot);
    void clearCondition();
    /// Its padlock goes with the last building that was missing.
    void updateLock();

private:
    using Node::init;
    void bindLayout(LayoutBinder& layout) override;
    void showNeededBuilding(const BuildingJob& job);
    void showCosts(const BuildingJob& job, int plot);
    void onDetailClick(Object* sender, ControlEvent event);

    std::string m_dataId;
    CCSafeObject<Button> m_detailBtn;
    CCSafeObject<Node> m_buttonNode, m_underBase, m_resNode;
    CCSafeObject<CCLabelZD> m_buttonTxt, m_buildConditionTxt;
    CCSafeObject<Sprite> m_icon, m_lock;
};

/// Entries side by side on an arc, the first at the right end, of which one is chosen. Stands on the middle of its lower edge.
class ArcScrollViewVek : public Node, public TouchDelegate {
public:
    /// A tap chooses an entry where it stands, or a swipe brings the next one to the middle and a tap only says so.
    enum Mode { ByTap = 1, BySwipe = 2 };
    /// A page that sells missing costs leads back to the list of this plot.
    static ArcScrollViewVek* create(const std::vector<ArcInfoVek>& entries, int mode, int chosen, int plot);
    bool init(const std::vector<ArcInfoVek>& entries, int mode, int chosen, int plot);
    void onEnter() override;
    void onExit() override;

    /// Runs when another entry is chosen, by hand or by the game.
    void setCallback(std::function<void()> callback) { m_callback = std::move(callback); }
    int getCurrent() const { return m_current; }
    /// Glides there; the nearest entry for a number that there is not.
    void choose(int index);
    void moveOneCell(bool toTheLeft);
    /// The needs of the chosen entry anew.
    void updateCondition();

    bool ccTouchBegan(Touch* touch) override;
    void ccTouchEnded(Touch* touch) override;
    void visit(Renderer& renderer) override;

private:
    using Node::init;
    void getMsgFun(Object* index);
    void setCurrent(int index);
    /// From an entry to its place on the strip, which is counted from the left, and back.
    int mirrored(int index) const { return std::max(0, static_cast<int>(m_cells.size()) - 1 - index); }

    CCSafeObject<ScrollTableViewVek> m_strip;
    std::vector<CCSafeObject<ArcScrollCellVek>> m_cells;
    std::function<void()> m_callback;
    int m_mode = BySwipe, m_current = 0, m_plot = 0;
};

}
