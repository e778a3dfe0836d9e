#pragma once

#include <array>
#include <string>
#include <vector>

#include "Classes/Ext/LayoutOwner.h"

namespace game {

class AllianceInfo;
class AllianceNameCheck;
class CCLabelZD;
class LangList;

/// Row for one setting of the alliance: a header that opens the setting's editor. The row's position is its upper edge.
class AllianceChangeFunCell : public Node, public LayoutOwner, public TouchDelegate, public EditBoxDelegate {
public:
    enum Section { Introduction, Recruiting, Name, Tag, Language, RankTitles, TerritoryTitles };

    static AllianceChangeFunCell* create(const std::string& title, AllianceInfo* alliance, int index);
    bool init(const std::string& title, AllianceInfo* alliance, int index);
    void onEnter() override;
    void onExit() override;

    int getSection() const { return m_section; }
    bool isOpen() const { return m_isOpen; }
    float getHeight() const { return m_bg->getContentSize().height; }
    float getHeaderHeight() const { return m_bg2->getContentSize().height; }
    void open();
    /// Closes the row, and removes its text fields for names and titles.
    void reset();
    /// Updates the row from the alliance's record, but keeps what the player is typing or dragging.
    void followRecord();
    void addEditBoxByIndex();

    bool ccTouchBegan(Touch* touch) override;
    void ccTouchMoved(Touch* touch) override;
    void ccTouchEnded(Touch* touch) override;
    void ccTouchCancelled(Touch* touch) override;
    void editBoxTextChanged(EditBox* box, const std::string& text) override;

private:
    /// Widgets for editing the name or the tag.
    struct NameEditor {
        CCSafeObject<Node> input, marks;
        CCSafeObject<CCLabelZD> verdict;
        CCSafeObject<Button> button;
    };
    /// Widgets for editing the five titles of ranks or of territories. The game offers only the ranks.
    struct TitleEditor {
        CCSafeObject<CCLabelZD> tip, oldHeading, newHeading;
        CCSafeObject<Button> button;
        std::array<CCSafeObject<CCLabelZD>, 5> labels;
        std::vector<CCSafeObject<Node>> inputs;  // `inputs` and `marks` are indexed from 1
        std::vector<CCSafeObject<Sprite>> marks;
    };

    using Node::init;
    void bindLayout(LayoutBinder& layout) override;
    void setHeight(float height);
    Node* sectionNode(int section) const;

    // Editors for introduction, name and tag, in AllianceChangeFunCellTexts.cpp
    void bindNames(LayoutBinder& layout);
    void setTexts();
    void onEditClick(Object* sender, ControlEvent event);
    void onSaveClick(Object* sender, ControlEvent event);
    void saveSuccess();
    void goOnWriting(const std::string& text);
    std::string draft() const;
    void keepDraft(Object* = nullptr);
    void addNameBox();
    void onNameModifyClick(Object* sender, ControlEvent event);
    void saveNameSuccess();
    void showTagPrice();
    void onModifyAbbrClick(Object* sender, ControlEvent event);
    void modifyAbbrSuccess();

    // Editors for recruiting and titles, in AllianceChangeFunCellOptions.cpp
    bool isOnSwitch(const Touch* touch) const;
    void setTouchBtnOpen(bool isOpen);
    bool checkTouchBtnIsOpen() const;
    void setTouchBtnPox(int dx);
    void releaseSwitch(const Touch* touch);
    void attrSuccess();
    void bindTitles(LayoutBinder& layout);
    TitleEditor& titleEditor() { return m_section == RankTitles ? m_ranks : m_territories; }
    void showTitles();
    void showTerritory(int number);
    void addTitleBoxes();
    void checkTitles();
    void modifyRankClick(Object* sender, ControlEvent event);
    void modifyRankTitleCallBack();
    void modifyTNameClick(Object* sender, ControlEvent event);

    int m_section = Introduction;
    CCSafeObject<AllianceInfo> m_alliance;
    bool m_isOpen = false, m_isDragged = false;
    std::int64_t m_lastSwitchTouch = 0;
    CCSafeObject<EditBox> m_introBox, m_nameBox;
    CCSafeObject<AllianceNameCheck> m_nameCheck;
    std::vector<CCSafeObject<EditBox>> m_titleBoxes;
    CCSafeObject<LangList> m_languages;
    NameEditor m_name, m_tag;
    TitleEditor m_ranks, m_territories;

    // Nodes from the layout
    CCSafeObject<Node> m_bg, m_bg2, m_bgSprite, m_itemcon, m_arrow, m_funNode1, m_funNode2, m_funNameNode, m_funAbbrNode,
        m_allianceLangNode, m_funRankNode, m_funTNameNode, m_announceNode, m_langList, m_brifGold;
    CCSafeObject<Sprite> m_touchBtn1, m_touchBtnBg;
    CCSafeObject<Label> m_announceTxt;
    CCSafeObject<CCLabelZD> m_nameTxt, m_tipResuitTxt, m_nameTip1, m_modifyNameTxt, m_nameGoldTxt, m_abbrTip1, m_modifyAbbrTxt,
        m_abbrGoldTxt, m_allianceLangIntr;
    CCSafeObject<Button> m_btnEdit, m_btnSave;
    std::vector<CCSafeObject<Node>> m_lock;
};

}
