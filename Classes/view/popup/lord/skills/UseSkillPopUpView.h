/*
 * Declares a grid cell and the dialog that supplies such cells to a table view. The dialog is the
 * table's data source: the table asks it for counts, sizes and cells by index, and the index is a
 * position in m_skillIds. Cells do not know the dialog; a tap reaches it as a notification with
 * the skill id.
 */
#pragma once

#include <string>
#include <vector>

#include "Classes/Ext/GUI/CCMultiColTableView.h"
#include "Classes/Ext/LayoutOwner.h"
#include "Classes/view/guiExt/LayoutPopup.h"

namespace game {

class CCLabelZD;

/// The icon of an active skill. Unused in the game.
class UseSkillItemCell : public TableViewCell, public LayoutOwner {
public:
    static UseSkillItemCell* create(const std::string& skillId);
    bool init(const std::string& skillId);
    // Can be called repeatedly, since the grid hands cells back for other skills.
    void setData(const std::string& skillId);

private:
    using TableViewCell::init;
    void bindLayout(LayoutBinder& layout) override;
    void updateTime(float seconds);
    void onTap();

    std::string m_skillId;
    CCSafeObject<CCLabelZD> m_timeTxt;
    CCSafeObject<Node> m_cdNode, m_head, m_ccNode;
    CCSafeObject<Sprite> m_clickNode;
};

/// Dialog with the lord's active skills. Unused in the game.
class UseSkillPopUpView : public LayoutPopup, public CCMultiColTableViewDataSource {
public:
    static UseSkillPopUpView* create();
    bool init() override;
    void onEnter() override;

    // Returns null for an index past the last skill.
    TableViewCell* gridAtIndex(CCMultiColTableView* table, unsigned index) override;
    unsigned numberOfCellsInTableView(CCMultiColTableView* table) override;
    unsigned numberOfGridsInCell(CCMultiColTableView* table) override;
    Size gridSizeForTable(CCMultiColTableView* table) override;

private:
    void bindLayout(LayoutBinder& layout) override;
    void onPicClick(Object* skillId);
    void showUsable();
    void updateCDTime(float seconds);
    void onUseClick(Object* sender, ControlEvent event);
    // Takes the skill id as an argument, because m_selectedSkillId may have changed since the
    // request.
    void successCallBack(const std::string& skillId, Object* result);
    void showEffect(const std::string& textId, const std::string& frameName);

    std::vector<std::string> m_skillIds;
    // Empty until the first tap on a cell.
    std::string m_selectedSkillId;
    // Seconds left at the last update, kept so that updateCDTime() can notice the change to zero.
    int m_coolDownLeft = 0;
    CCSafeObject<CCMultiColTableView> m_gridView;
    CCSafeObject<Node> m_listContainer, m_viewBg, m_moveNode, m_head, m_useSkillNode, m_useNode, m_clickArea, m_useBgNode;
    CCSafeObject<CCLabelZD> m_skillTitle, m_descTxt, m_tipsTxt, m_skillName, m_useTxt;
    CCSafeObject<Button> m_useBtn;
    CCSafeObject<Sprite> m_skillItemBg;
};

}
