#pragma once

#include <string>

#include "Classes/Ext/LayoutOwner.h"

namespace game {

class CCLabelZD;
class CCLabelZDTTF;
class OfficeInfo;

/// An office with its holder's face and name, or with its own sign while it is vacant.
class OfficeTile : public Node, public LayoutOwner, public TouchDelegate {
public:
    /// The face or the sign, around the node's origin.
    static void showPicture(Node* slot, const OfficeInfo& office);
    /// Without an office the tile stays blank. Touches count only inside `clipNode`, the list that holds the tile.
    bool init(const std::string& layout, OfficeInfo* office, Node* clipNode);
    void onEnter() override;
    void onExit() override;
    void setData(OfficeInfo* office);
    void refreshView();

    bool ccTouchBegan(Touch* touch) override;
    void ccTouchEnded(Touch* touch) override;
    void ccTouchCancelled(Touch*) override;

private:
    using Node::init;
    virtual int longestName() const;
    virtual void tapped(OfficeInfo& office) = 0;
    bool isHit(const Touch* touch) const;
    void refresh(Object* officeId);
    void bindLayout(LayoutBinder& layout) override;

    CCSafeObject<NineSlice> m_cellBg;
    CCSafeObject<CCLabelZD> m_officalsTxt;
    CCSafeObject<Node> m_iconNode, m_clickArea;
    CCSafeObject<CCLabelZDTTF> m_nameTxt;
    CCSafeObject<OfficeInfo> m_office;
    Node* m_clipNode = nullptr;
};

/// An officer of the court.
class KingdomOfficalsCell : public OfficeTile {
public:
    static KingdomOfficalsCell* create(OfficeInfo* office, Node* clipNode, bool isOwnCourt);

private:
    void tapped(OfficeInfo& office) override;
};

/// A servant of the court.
class KingdomServantCell : public OfficeTile {
public:
    static KingdomServantCell* create(OfficeInfo* office, Node* clipNode, bool isOwnCourt);

private:
    void tapped(OfficeInfo& office) override;
};

/// An office that the king can choose to give.
class KingdomAppointCell : public OfficeTile {
public:
    static KingdomAppointCell* create(OfficeInfo* office, Node* clipNode);

private:
    int longestName() const override;
    void tapped(OfficeInfo& office) override;
};

}
