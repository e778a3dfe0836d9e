#pragma once

#include <string>

#include "Classes/Ext/CCSafeObject.h"
#include "Classes/Ext/LayoutOwner.h"

namespace game {

class CCLabelZD;

/// Row for one requirement of a job: the amounts, whether they suffice, and a button that leads to where the player can get more. When the
/// requirement becomes met or unmet, the row posts "msg_refreash_build_upgrade", and its view updates itself.
class UpgradeCell : public Node, public LayoutOwner {
public:
    enum Kind { Resource = 0, Item = 1, Building = 2, Queue = 3, Research = 5 };
    /// The view that shows the row.
    enum Source { OfResearch = 1, OfUpgrade = 2, OfLand = 3, OfBuildList = 4 };
    /// `id` is a resource code, an item id, a building type plus the needed level, or a research id. `value` is the needed amount, the
    /// needed research level, or the id of the queue. With `detail`, a resource row also shows the amount held, and a building row has no
    /// button.
    static UpgradeCell* create(int kind, int id, int value, bool detail);
    void onEnter() override;
    void onExit() override;

    bool init(int kind, int id, int value, bool detail, const std::string& layout);

    /// If `area` is not null, the row's button works only while it is at least partly inside that node. `source` is a `Source`.
    void setTouchNode(Node* area, int, int source);
    /// Draws a dark strip behind the row.
    void setCellForUpgrade();
    bool isMet() const { return m_need.isMet; }
    /// For the tutorial: returns the node to point at while the requirement is unmet, else null.
    Node* getGuideNode() const;

protected:
    struct Need {
        std::string picture{}, name{};
        std::string held{}, needed{};  // formatted numbers; for a queue, `held` is the remaining time
        bool isMet = true;
        /// Id of the building where the player can meet the requirement; 0 if there is none.
        int building = 0;
    };
    using Node::init;
    void bindLayout(LayoutBinder& layout) override;
    virtual void show(const Need& need);
    void showPicture(const Need& need);

    CCSafeObject<Node> m_picNode, m_greyBG9Spr, m_notEnoughBG, m_rectPic;
    CCSafeObject<Sprite> m_yesSpr;
    CCSafeObject<CCLabelZD> m_nameLabel, m_valueLabel, m_value2Label;
    CCSafeObject<Button> m_btn;
    int m_kind = Resource;
    bool m_detail = false;

private:
    Need look() const;
    Need lookAtBuilding() const;
    Need lookAtQueue() const;
    Need lookAtResearch() const;
    void refresh();
    void tick(float seconds);
    void rectCallBack(Object* object);
    void onFix(Object* sender, ControlEvent event);
    bool isButtonInArea() const;
    void goShopping();
    void speedUpResearch();

    Need m_need;
    int m_id = 0, m_value = 0;
    Weak<Node> m_touchArea;
    int m_source = 0;
};

/// Small `UpgradeCell` for costs side by side: a picture, the amount, and the button while the amount is missing.
class UpgradeCell01 : public UpgradeCell {
public:
    /// `plot` has no effect. With `slash`, which no caller sets, a resource's text is "/amount".
    static UpgradeCell01* create(int kind, int id, int value, const std::string& plot, bool slash);

private:
    void show(const Need& need) override;
};

/// Heading between `UpgradeCell` rows. Unused in the game.
class UpgradeTitleCell : public Node, public LayoutOwner {
public:
    static UpgradeTitleCell* create(const std::string& title);
    bool init(const std::string& title);

private:
    using Node::init;
    void bindLayout(LayoutBinder& layout) override;
    CCSafeObject<CCLabelZD> m_titleLabel;
};

}
