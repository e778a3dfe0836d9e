#pragma once

#include <string>

#include "Classes/Ext/LayoutOwner.h"

namespace game {

class CCLabelZD;
class CCLabelZDTTF;
class OfficeInfo;

/// Tile for an office, with the portrait and name of its holder, or with the office's icon while it is vacant.
class OfficeTile : public Node, public LayoutOwner, public TouchDelegate {
public:
    /// Shows the portrait or the icon, centred on the node's origin.
    static void showPicture(Node* slot, const OfficeInfo& office);
    /// Without an office, the tile is empty. The tile accepts touches only inside `clipNode`, the list that contains it.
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

/// Tile for an officer of the court.
class KingdomOfficalsCell : public OfficeTile {
public:
    static KingdomOfficalsCell* create(OfficeInfo* office, Node* clipNode, bool isOwnCourt);

private:
    explicit KingdomOfficalsCell(bool isOwnCourt) : m_isOwnCourt(isOwnCourt) {}
    void tapped(OfficeInfo& office) override;

    const bool m_isOwnCourt;
};

/// Tile for a servant of the court.
class KingdomServantCell : public OfficeTile {
public:
    static KingdomServantCell* create(OfficeInfo* office, Node* clipNode, bool isOwnCourt);

private:
    explicit KingdomServantCell(bool isOwnCourt) : m_isOwnCourt(isOwnCourt) {}
    void tapped(OfficeInfo& office) override;

    const bool m_isOwnCourt;
};

/// Tile for an office that the king can give to a player.
class KingdomAppointCell : public OfficeTile {
public:
    static KingdomAppointCell* create(OfficeInfo* office, Node* clipNode);

private:
    int longestName() const override;
    void tapped(OfficeInfo& office) override;
};

}
