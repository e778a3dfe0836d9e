/*
 * Declares the two cells of the mine page, both filled through setData after they are created. The
 * friend cell keeps its entry, so changes to the entry show up after a refresh notification.
 */
#pragma once

#include "Classes/Ext/LayoutOwner.h"

namespace game {

class CCLabelZD;
class CCLabelZDTTF;
class FBFriendInfo;

/// Cell for a place in the mine. Unused in the game.
class FBWorkderCell : public Node, public LayoutOwner {
public:
    static FBWorkderCell* create();
    bool init() override;
    void setData(const FBFriendInfo& miner);

private:
    void bindLayout(LayoutBinder& layout) override;

    CCSafeObject<Node> m_head;
    CCSafeObject<CCLabelZD> m_nameTxt;
};

/// Cell for a friend who plays the game. Unused in the game.
class FBFriendCell : public TableViewCell, public LayoutOwner, public TouchDelegate {
public:
    static FBFriendCell* create();
    bool init() override;
    void onEnter() override;
    void onExit() override;
    // Call this before the cell goes on stage: a refresh or a tap reads the entry. A touch that
    // ends outside frame does not count as a tap.
    void setData(FBFriendInfo* entry, Node* frame);

    bool ccTouchBegan(Touch* touch) override;
    void ccTouchEnded(Touch* touch) override;
    void ccTouchCancelled(Touch*) override;

private:
    void showHelpMark(Object*);
    void tapped();
    void bindLayout(LayoutBinder& layout) override;

    CCSafeObject<NineSlice> m_clickNode, m_defIcon;
    CCSafeObject<Node> m_icon, m_helpNode;
    CCSafeObject<CCLabelZDTTF> m_nameTxt;
    CCSafeObject<CCLabelZD> m_txt1, m_txt2, m_helpTxt;
    // Shared with the page's list, so a new helpState is seen there too.
    CCSafeObject<FBFriendInfo> m_friend;
    // Not owned; it must live as long as the cell can be touched.
    Node* m_frame = nullptr;
};

}
