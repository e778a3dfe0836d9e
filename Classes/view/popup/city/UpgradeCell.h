#pragma once

#include <string>

#include "Classes/Ext/CCSafeObject.h"
#include "Classes/Ext/LayoutOwner.h"

namespace game {

class CCLabelZD;

/// A row for one thing that a job needs: whether the player has it, how much, and a button that leads to where it can be
/// had. When a resource becomes enough or too little, it posts "msg_refreash_build_upgrade", and its view makes new rows.
class UpgradeCell : public Node, public LayoutOwner {
public:
    enum Kind { Resource = 0, Item = 1, Building = 2, Queue = 3, Research = 5 };
    /// The view that shows the row.
    enum Source { OfResearch = 1, OfUpgrade = 2, OfLand = 3, OfBuildList = 4 };
    /// `id` is a resource code, an item, a type of building + level or research; `value` the amount, the level of research
    /// or the queue. In `detail` a resource shows the amount that is held, and a building has no button.
    static UpgradeCell* create(int kind, int id, int value, bool detail);
    void onEnter() override;
    void onExit() override;

    bool init(int kind, int id, int value, bool detail, const std::string& layout);

    /// The button works only within `area`, if there is one.
    void setTouchNode(Node* area, int, int source);
    /// Lays a dark strip under the row.
    void setCellForUpgrade();
    bool isMet() const { return m_need.isMet; }
    /// For the tutorial: where it points while something is missing, else null.
    Node* getGuideNode() const;

protected:
    struct Need {
        std::string picture{}, name{};
        std::string held{}, needed{};  // numbers; a queue's held one is the time that is left
        bool isMet = true;
        /// Where the player can do something about it.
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

/// The same in small, for costs side by side: a picture, the amount, and the button while it is missing.
class UpgradeCell01 : public UpgradeCell {
public:
    /// A page that sells what is missing leads back to the list of this plot. With `slash` a resource reads "/amount".
    static UpgradeCell01* create(int kind, int id, int value, const std::string& plot, bool slash);

private:
    void show(const Need& need) override;
};

/// A heading between such rows.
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
