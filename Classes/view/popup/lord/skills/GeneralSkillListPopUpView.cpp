/*
 * Shows one skill tree of a general at a time and rebuilds it whenever the tab or the skills
 * change. A rebuild places the cells first, then draws the lines between them, and finally moves
 * everything up, since positions are first reckoned down from the top of the tree. Changes to
 * skills only set a flag; the costlier update of the skill effects waits until the player changes
 * tabs or leaves the page. Cells are found again by the number of their skill, which is their tag.
 */
#include "Classes/view/popup/lord/skills/GeneralSkillListPopUpView.h"

#include "Classes/Ext/CCCommonUtils.h"
#include "Classes/Ext/CCLabelZD.h"
#include "Classes/Ext/CCLoadSprite.h"
#include "Classes/Ext/GUI/PageLayout.h"
#include "Classes/Ext/GUI/lists.h"
#include "Classes/Ext/LocalController.h"
#include "Classes/Ext/NumberText.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/Ext/texts.h"
#include "Classes/app/ViewTable.h"
#include "Classes/controller/lord/GeneralManager.h"
#include "Classes/view/guiExt/holdSheets.h"
#include "Classes/view/hud/UIComponent.h"
#include "Classes/view/popup/lord/LinePath.h"
#include "Classes/view/popup/lord/lordLooks.h"
#include "Classes/view/popup/lord/skills/GeneralSkillCell.h"

namespace game {

namespace {
constexpr int scrollPriority = 3;
constexpr float treeWidth = 640, columnWidth = 80, rowHeight = 240, stepHeight = 80;
// Shifts a cell from its grid point to its lower left corner. The junctions use the same y, to
// stay level with the cells.
constexpr Point cellOffset{-82, -40};
/// Height of the empty strip at the top of the tree that the page leaves out, in points.
constexpr float topGap = 70;
// The lines share one parent node with the default order 0. The orders of the sprites within it
// therefore cannot lift a line or junction above a cell.
constexpr int cellOrder = 2;

// What changes on the page when a tree is opened. Both label colours are listed for each tree,
// because opening one tab also recolours the other.
struct Tab {
    const char* treeId;
    Color3 first, second;  // colours of the first and the second tab's label while this tree is open
    const char* particles;
};
// The order matters: `init` and the tab callbacks select an entry by its index, 0 for war, 1 for
// growth and 2 for support.
constexpr Tab tabs[] = {{skillTree::war, {225, 52, 52}, {47, 91, 96}, "SkillBG_R_"},
                        {skillTree::growth, {102, 52, 50}, {0, 182, 227}, "SkillBG_B_"},
                        {skillTree::support, {102, 52, 50}, {47, 91, 96}, "SkillBG_G_"}};

Point placeOf(const GeneralSkillInfo& skill) { return {static_cast<float>(skill.column), static_cast<float>(skill.row)}; }

void addStep(Node* lines, const PathLine& step, float top, int tag) {
    constexpr float length = 100, lengthAcross = 85;
    // `top` is the height of the source's row, and steps count down from it in units of 80. A
    // vertical step that starts at 0 is centred at `top` + 10, one that starts at 1 at `top` - 90.
    Point place(step.startPoint.x * columnWidth, top - step.startPoint.y * stepHeight + stepHeight / 2);
    if (step.isVertical())
        place.y -= step.startPoint.y == 0 ? 30 : 50;
    else
        place.x += (step.endPoint.x - step.startPoint.x) * columnWidth / 2;
    const auto add = [&](const char* frame, float width, int order, int lineTag) {
        Sprite* line = CCLoadSprite::createSprite(frame);
        line->setScaleX(width / line->getContentSize().width);
        line->setRotation(step.isVertical() ? 90 : 0);
        line->setPosition(place);
        lines->addChild(line, order, lineTag);
    };
    add("talent_tiao_2.png", step.isVertical() ? length : lengthAcross, step.isVertical() ? -1 : 0, tag);
    if (step.lit) add("talent_tiao_1.png", length, 1, Node::noTag);
}

void addJunctions(Node* lines, float top, bool lit) {
    constexpr int aboveLines = 10;
    // The junctions have fixed places, two columns apart, whatever the column of the source and
    // the number of its targets.
    for (float x : {147.0f, 307.0f, 467.0f}) {
        Sprite* junction = CCLoadSprite::createSprite(lit ? "talent_tiao01_01.png" : "talent_tiao01_02.png");
        junction->setAnchorPoint(0, 0.5f);
        junction->setPosition(x, top + cellOffset.y);
        lines->addChild(junction, aboveLines);
    }
}

const ViewEntry<GeneralSkillListPopUpView> s_entry("GeneralSkillListPopUpView",
                                                   [] { return GeneralSkillListPopUpView::create(GeneralInfo::lord(), skillTree::war); });
}

GeneralSkillListPopUpView* GeneralSkillListPopUpView::create(GeneralInfo* general, const std::string& treeId,
                                                             const std::string& focusSkillId) {
    return initialised(new GeneralSkillListPopUpView, general, treeId, focusSkillId);
}

bool GeneralSkillListPopUpView::init(GeneralInfo* general, const std::string& treeId, const std::string& focusSkillId) {
    holdSheets(this, {502, 206});
    if (!general || !initWithLayout("Generaltianfu_02.ccbi")) return false;
    setShowUItype(HudSkillReset);
    m_general = general;
    m_focusSkillId = focusSkillId;
    stretchToWindow({m_container, m_aniContainer});
    m_parNode->setPositionY(m_parNode->getPositionY() - getExtendHeight() / 2);

    m_scrollView = addScrollView(m_container);
    m_scrollView->setTouchPriority(scrollPriority);
    m_tabTxt1->setString(lang(texts::warSkills));
    m_tabTxt2->setString(lang(texts::growthSkills));
    // Has to come last, because it fills the labels and the scroll view set up above. Any id other
    // than war or growth opens the support tree.
    openTab(treeId == skillTree::war ? 0 : treeId == skillTree::growth ? 1 : 2);
    return true;
}

void GeneralSkillListPopUpView::bindLayout(LayoutBinder& layout) {
    BIND_MEMBERS(layout, m_container, m_parNode, m_aniContainer, m_nameTxt, m_expTxt, m_generalSkillPoint, m_tab1, m_tabTxt1, m_tabValue1,
                 m_tab2, m_tabTxt2, m_tabValue2);
    layout.selector("onTabClick1", this, &GeneralSkillListPopUpView::onTabClick1);
    layout.selector("onTabClick2", this, &GeneralSkillListPopUpView::onTabClick2);
    layout.selector("onTabClick3", this, &GeneralSkillListPopUpView::onTabClick3);
    layout.selector("onSkillReset", this, &GeneralSkillListPopUpView::onSkillReset);
}

void GeneralSkillListPopUpView::onEnter() {
    PopupBaseView::onEnter();
    // The page was already filled by `init`, but it was not running then, so the HUD part of the
    // refresh was left out. Passing false keeps the scroll position that `init` chose.
    refreshView(false);
    setTitleName(lang(texts::skills));
    news()->addObserver(this, &GeneralSkillListPopUpView::onSkillsChanged, "generalSkillUpdate");
    news()->addObserver(this, &GeneralSkillListPopUpView::unLockSkill, "generalUnlockSkillUpdate");
    // A successful save changes the points here, and the cells update their own levels, so no
    // rebuild is needed.
    for (const char* name : {"saveSkillSuccess", "PlayerLevelup"}) news()->addObserver(this, &GeneralSkillListPopUpView::showPoints, name);
    news()->addObserver(this, &GeneralSkillListPopUpView::onSkillsChanged, "saveSkillFAIL");
    news()->addObserver(this, &GeneralSkillListPopUpView::resetSuccess, "resetskillSuccess");
    news()->addObserver(this, &GeneralSkillListPopUpView::onClickReset, "generalskillreset");
    post("guide_index_change", String::create("LE_talent"));
}

void GeneralSkillListPopUpView::onExit() {
    // The last chance to apply changes made since the tab was opened.
    saveData();
    PopupBaseView::onExit();
}

Node* GeneralSkillListPopUpView::getGuideNode(const std::string& area) const {
    // The two fixed names must be tested first, as they also have the form of a skill's area. In
    // "TA_123", the second part is the id. A skill outside the open tree has no cell and gives
    // null.
    if (area == "TA_back") return hud()->m_popupReturnBtn;
    if (area == "TA_tag2") return m_tab2;
    const std::vector<std::string> parts = CCCommonUtils::splitString(area, "_");
    const GeneralSkillCell* cell = parts.size() > 1 ? cellOf(parts[1]) : nullptr;
    return cell ? cell->getGuideNode() : nullptr;
}

// The tabs for the skill trees

void GeneralSkillListPopUpView::onTabClick1(Object*, ControlEvent) { openTab(0); }
void GeneralSkillListPopUpView::onTabClick2(Object*, ControlEvent) { openTab(1); }
void GeneralSkillListPopUpView::onTabClick3(Object*, ControlEvent) { openTab(2); }

void GeneralSkillListPopUpView::openTab(int index) {
    const Tab& tab = tabs[index];
    // Applies the changes made in the tree that is being left.
    saveData();
    m_treeId = tab.treeId;
    m_nameTxt->setString(CCCommonUtils::getNameById(m_treeId));
    // The button of the open tab is disabled. In the support tree both buttons stay enabled, so
    // each of them leads back.
    m_tab1->setEnabled(m_treeId != skillTree::war);
    m_tab2->setEnabled(m_treeId != skillTree::growth);
    for (Node* label : {m_tabTxt1.get(), m_tabValue1.get()}) label->setColor(tab.first);
    for (Node* label : {m_tabTxt2.get(), m_tabValue2.get()}) label->setColor(tab.second);
    m_parNode->removeAllChildren();
    addParticles(m_parNode, tab.particles, 2);
    // `std::exchange` returns -1 for the first child and 1 from then on. In a container 800 high,
    // the first particle system goes to -400 and the next to 400.
    float side = -1;
    for (Node* particles : m_parNode->getChildren())
        particles->setPositionY(std::exchange(side, 1.0f) * m_container->getContentSize().height / 2);
    refreshView(true);
    if (m_treeId == skillTree::growth) post("guide_index_change", String::create("TA_tag2"));
}

void GeneralSkillListPopUpView::saveData() {
    // The flag is cleared in the same step, so several changes lead to one update and a call
    // without changes costs nothing.
    if (std::exchange(m_skillsChanged, false)) generals()->resetGeneralSkillEffectValue();
}

// The skill tree

void GeneralSkillListPopUpView::onSkillsChanged(Object*) {
    m_skillsChanged = true;
    refreshView(false);
}

void GeneralSkillListPopUpView::refreshView(bool first) {
    if (isRunning()) showHud(HudSkillReset);
    showPoints();
    // Scrolling must stop before the offset is read, or it would go on moving the new content away
    // from the restored position.
    m_scrollView->stopScrolling();
    const Point offset = m_scrollView->getContentOffset();
    m_scrollView->removeAllChildren();

    const auto own = m_general->skillTrees.find(m_treeId);
    // `find` does not insert, so a tree made here is used for this drawing alone and the general
    // stays unchanged.
    const GeneralInfo::SkillTree tree = own == m_general->skillTrees.end() ? GeneralManager::makeTree(m_treeId, "") : own->second;
    float height = 0;
    // `height` ends up as the distance to the lowest cell, less the gap. With the lowest cell in
    // row 4, `addCell` returns 1000 and the height is 930. An empty tree has height 0.
    for (const auto& [id, skill] : tree) height = std::max(height, addCell(skill) - topGap);
    Node* lines = Node::create();
    m_scrollView->addChild(lines);
    // Needs a loop of its own: a line is drawn only if the cell of its target exists, and that may
    // come later in the tree.
    for (const auto& [id, skill] : tree) addLine(lines, *skill);
    // Turns distances from the top into heights above the bottom. In the example everything rises
    // by 1000, which puts the lowest cell at 0. The lines move along with their parent node.
    for (Node* child : m_scrollView->getContainer()->getChildren()) child->setPositionY(child->getPositionY() + height + topGap);
    m_scrollView->setContentSize(treeWidth, height);
    if (first)
        scrollToFocus();
    else
        m_scrollView->setContentOffset(offset);
}

void GeneralSkillListPopUpView::scrollToFocus() {
    const float height = m_scrollView->getContentSize().height, room = m_container->getContentSize().height;
    // The id is taken out of the member, so the tree scrolls to this skill once and not again when
    // another tab is opened.
    const Node* focus = cellOf(std::exchange(m_focusSkillId, ""));
    // How far to scroll down from the top so that the skill's lower edge is in the middle of the
    // page; 0 if it is already higher than that.
    const float down = focus ? std::max(0.0f, height - focus->getPositionY() - room / 2) : 0;
    // `room - height` shows the top of the tree and 0 its bottom. With height 930, room 600 and
    // the cell at 480, `down` is 150 and the offset -180. A tree shorter than the page stays
    // aligned to the top, because the outer maximum wins.
    m_scrollView->setContentOffset(Point(0, std::max(room - height, std::min(0.0f, room - height + down))));
}

void GeneralSkillListPopUpView::showPoints(Object*) {
    m_tabValue1->setString(text::format("(%d)", m_general->getUsePoint(skillTree::war)));
    m_tabValue2->setString(text::format("(%d)", m_general->getUsePoint(skillTree::growth)));
    showFreePoints(generals()->getFreePointsOfLord());
}

void GeneralSkillListPopUpView::showFreePoints(int points) {
    m_generalSkillPoint->setString(lang(texts::freeSkillPoints, CC_ITOA(points)));
}

GeneralSkillCell* GeneralSkillListPopUpView::cellOf(const std::string& skillId) const {
    // Works only for cells already added, and requires ids that differ as numbers.
    return m_scrollView->childByTag<GeneralSkillCell>(text::toInt(skillId));
}

float GeneralSkillListPopUpView::addCell(GeneralSkillInfo* skill) {
    // The layer for the flying points lies outside the scroll view, so a rebuild of the tree does
    // not remove points in flight.
    GeneralSkillCell* cell = GeneralSkillCell::create(skill, m_general, m_aniContainer, false);
    if (!cell) return 0;
    // Column 3 and row 1 give (158, -280), which makes the returned distance 280.
    cell->setPosition(Point(skill->column * columnWidth, -skill->row * rowHeight) + cellOffset);
    m_scrollView->addChild(cell, cellOrder, text::toInt(skill->skillId));
    return -cell->getPositionY();
}

void GeneralSkillListPopUpView::addLine(Node* lines, const GeneralSkillInfo& skill) {
    std::vector<Point> targets;
    std::vector<bool> lit;
    for (const std::string& id : skill.relations) {
        const GeneralSkillCell* target = cellOf(id);
        if (!target) continue;
        targets.push_back(placeOf(*target->getSkill()));
        // A line is lit only if this skill is mastered and the target is no longer locked. The
        // entry must keep the same index as its target.
        lit.push_back(skill.isAtMaximum() && !target->getSkill()->isLocked());
    }
    const float top = -skill.row * rowHeight;
    bool branches = false, isLit = false;
    LinePath* path = LinePath::create({placeOf(skill)}, targets, lit);
    // The stage and the position within it go into the tag of each step.
    for (int stage = 0; !path->finished; ++stage) {
        path->next();
        int tag = text::toInt(skill.skillId) * 100 + stage * 1000;
        for (const PathLine* step : path->getCurrentPathLine()) {
            addStep(lines, *step, top, tag++);
            branches = branches || !step->isVertical();
            isLit = isLit || step->lit;
        }
    }
    // One lit step is enough to light all three junctions; a path straight down gets none.
    if (branches) addJunctions(lines, top, isLit);
}

void GeneralSkillListPopUpView::unLockSkill(Object* skillId) {
    m_skillsChanged = true;
    // If the notification carries no string, the effect is left out but the tree is still
    // refreshed.
    const auto* id = dynamic_cast<String*>(skillId);
    if (const GeneralSkillCell* mastered = id ? cellOf(id->text()) : nullptr)
        for (const std::string& next : mastered->getSkill()->relations)
            if (GeneralSkillCell* cell = cellOf(next); cell && cell->getSkill()->level <= 0) cell->showUnLockEffect(0);
    // A refresh removes the cells together with their particles, so it waits 0.7 seconds for the
    // effect to be seen.
    scheduleOnce(&GeneralSkillListPopUpView::refreshAfterUnlock, 0.7f);
}

void GeneralSkillListPopUpView::refreshAfterUnlock(float) { refreshView(false); }

}
