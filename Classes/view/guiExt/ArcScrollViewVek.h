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

/// Data of one entry in an `ArcScrollViewVek`.
struct ArcInfoVek {
    std::string name, picture;
    std::string dataId;  // id of the building's row in the tables
};

/// Entry in an `ArcScrollViewVek`. The farther it is from the middle, the smaller, darker and lower it is drawn. The chosen entry shows
/// what its building requires.
class ArcScrollCellVek : public Node, public LayoutOwner {
public:
    static ArcScrollCellVek* create(const ArcInfoVek& info);
    bool init(const ArcInfoVek& info);
    /// Adapts the entry's look to its distance from the middle, in points.
    void follow(float distance);
    bool holds(const Touch* touch) const;
    /// Shows the costs of the building, and one of the other buildings that it requires.
    void updateCondition(int plot);
    void clearCondition();
    /// Shows a padlock if the building is locked.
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

/// List of entries side by side on an arc, one of which is chosen. The first entry is at the right end. The node's position is the middle
/// of the lower edge.
class ArcScrollViewVek : public Node, public TouchDelegate {
public:
    /// `ByTap`: a tap chooses an entry. `BySwipe`: a swipe chooses a neighbouring entry and moves it to the middle. The game uses only
    /// `BySwipe`.
    enum Mode { ByTap = 1, BySwipe = 2 };
    /// `plot` has no effect.
    static ArcScrollViewVek* create(const std::vector<ArcInfoVek>& entries, int mode, int chosen, int plot);
    bool init(const std::vector<ArcInfoVek>& entries, int mode, int chosen, int plot);
    void onEnter() override;
    void onExit() override;

    /// Sets a function that runs when another entry is chosen, by the player or by code.
    void setCallback(std::function<void()> callback) { m_callback = std::move(callback); }
    int getCurrent() const { return m_current; }
    /// Scrolls to an entry. An index out of range means the first or last entry.
    void choose(int index);
    void moveOneCell(bool toTheLeft);
    /// Updates the padlocks, and what the chosen entry requires.
    void updateCondition();

    bool ccTouchBegan(Touch* touch) override;
    void ccTouchEnded(Touch* touch) override;
    void visit(Renderer& renderer) override;

private:
    using Node::init;
    void getMsgFun(Object* index);
    void setCurrent(int index);
    /// Converts the index of an entry to its place in the visible row, counted from the left. Also converts a place back to the index.
    int mirrored(int index) const { return std::max(0, static_cast<int>(m_cells.size()) - 1 - index); }

    CCSafeObject<ScrollTableViewVek> m_strip;
    std::vector<CCSafeObject<ArcScrollCellVek>> m_cells;
    std::function<void()> m_callback;
    int m_mode = BySwipe, m_current = 0, m_plot = 0;
};

}
