/*
 * Declares three views that draw talents: a cell and a dialog, each created for one talent id, and
 * a page created without one. All three take their child nodes from a layout through bindLayout
 * and have a refreshView for drawing. The page breaks its lines down from a talent to single pairs
 * of points, with maxRow handed to both steps.
 */
#pragma once

#include "Classes/Ext/LayoutOwner.h"
#include "Classes/view/guiExt/LayoutPopup.h"

namespace game {

class CCLabelZD;
class TalentInfo;

/// One talent in its tree. Unused in the game.
class TalentPicCell : public Node, public LayoutOwner {
public:
    static TalentPicCell* create(int talentId);
    // Declaring init here hides the inherited one. The using-declaration below brings Node::init
    // back as a private name, so through this type other code can initialise a cell only with a
    // talent id.
    bool init(int talentId);
    void onEnter() override;
    void onExit() override;

private:
    using Node::init;
    void bindLayout(LayoutBinder& layout) override;
    void refreshView();
    void dataChanged(Object* talentId);

    int m_talentId = 0;
    bool m_isLocked = false;
    CCSafeObject<Node> m_picNode, m_lvNode, m_mainNode;
    CCSafeObject<CCLabelZD> m_nameLabel, m_lvLabel, m_maxLvLabel;
};

/// Page with the talent tree. Unused in the game.
class TalentPopUpView : public LayoutPopup {
public:
    static TalentPopUpView* create();
    bool init() override;
    void onEnter() override;
    void onExit() override;
    void doWhenClose() override;

private:
    void bindLayout(LayoutBinder& layout) override;
    void refreshView();
    void showPoints();
    void addLines(const TalentInfo& talent, int maxRow);
    void addLine(Point from, Point to, int maxRow);
    void dataChanged(Object* object);
    void onResetClick(Object* sender, ControlEvent event);
    void onYesReset();

    bool m_dirty = false;
    CCSafeObject<ScrollView> m_scrollView;
    CCSafeObject<Node> m_infoList, m_buildBG;
    CCSafeObject<CCLabelZD> m_pointLabel, m_desLabel;
    CCSafeObject<Button> m_resetBtn;
};

/// Dialog about one talent. Unused in the game.
class TalentUpdatePopUpView : public LayoutPopup {
public:
    // None comes first and therefore equals 0, the others follow as 1, 2 and 3. The order matters
    // wherever these values are handled as a plain int, the return type of canUpdate.
    enum Hindrance { None, NotOpen, AtMaximum, NoPoint };
    static TalentUpdatePopUpView* create(int talentId);
    bool init(int talentId);
    int canUpdate() const;

private:
    using PopupBaseView::init;
    void bindLayout(LayoutBinder& layout) override;
    void refreshView();
    void onUpdateClick(Object* sender, ControlEvent event);

    int m_talentId = 0;
    CCSafeObject<Node> m_body, m_picContainer, m_effectNode, m_effectNextNode, m_lvNode, m_lockSpr;
    CCSafeObject<CCLabelZD> m_titleText, m_descriptionText, m_levelText, m_maxLvLabel, m_nameLabel, m_curNumLabel, m_nextNumLabel,
        m_hintText;
    CCSafeObject<Button> m_updateBtn;
};

}
