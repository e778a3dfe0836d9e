/*
 * Builds a popup with two fixed labels and a list of four illustrated sections of text. init loads
 * the layout, sets the labels and gives the sections to a RowList as large as m_infoList.
 * makeSection measures its wrapped texts first, and derives the height of the section from them.
 * The texts come from one consecutive range of ids, so the position in that range decides where a
 * text appears.
 */
#include "Classes/view/popup/world/WorldPopupOnceView.h"

#include <algorithm>

#include "Classes/Ext/CCLabelZD.h"
#include "Classes/Ext/GUI/RowList.h"
#include "Classes/Ext/LocalController.h"
#include "Classes/Ext/NumberText.h"
#include "Classes/Ext/Shorthand.h"
#include "Classes/app/ViewTable.h"
#include "Classes/view/popup/PopupBaseView.h"
#include "Classes/view/popup/world/mapViews.h"

namespace game {

namespace {
// Positions 0 and 1 are the fixed labels. Each section then takes a caption and two paragraphs, so
// the four sections use positions 2 to 13.
constexpr int firstText = 200242, textsInSection = 3;
constexpr float textX = 180, textGap = 20, captionHeight = 50, leastBodyHeight = 130;
constexpr const char* pictures[] = {"guide_ziyuan.png", "guide_guaiwu.png", "guide_difang.png", "guide_lianmeng.png"};

const ViewEntry<WorldPopupOnceView> s_entry("WorldPopupOnceView", WorldPopupOnceView::create, true);

std::string textAt(int position) { return lang(CC_ITOA(firstText + position)); }
}

bool WorldPopupOnceView::init() {
    if (!initWithLayout("WorldPopupOnceView")) return false;
    m_infoLabels[1]->setString(textAt(0));
    m_infoLabels[2]->setString(textAt(1));
    RowList* list = RowList::create(m_infoList->getContentSize());
    list->setRows({makeSection(0), makeSection(1), makeSection(2), makeSection(3)}, 8);
    m_infoList->addChild(list);
    return true;
}

void WorldPopupOnceView::bindLayout(LayoutBinder& layout) {
    BIND_MEMBERS(layout, m_infoList);
    layout.members("m_infoLabel", m_infoLabels);
    layout.selector("onCloseBtnClick", this, &WorldPopupOnceView::onCloseClick);
}

Node* WorldPopupOnceView::makeSection(int number) {
    // Section 2 starts at 2 + 2 * 3 = 8, and so shows texts 8, 9 and 10.
    const int caption = 2 + number * textsInSection;
    const float width = m_infoList->getContentSize().width;
    Node* top = Node::create();
    placeLabel(top, textAt(caption), {textGap, -captionHeight / 2}, 24, {255, 213, 122}, 0);
    placeSprite(top, pictures[number], {textX / 2, -captionHeight - leastBodyHeight / 2});
    float height = captionHeight;
    for (const int position : {caption + 1, caption + 2}) {
        CCLabelZD* text = CCLabelZD::create(textAt(position), 20, {width - textX - textGap, 0}, TextAlign::Left, VerticalAlign::Top);
        text->setAnchorPoint(0, 1);
        text->setPosition(textX, -height);
        top->addChild(text);
        height += text->getTextSize().height + textGap;
    }
    // A section with short texts still gets 50 + 130 = 180, so that the picture has its room.
    height = std::max(height, captionHeight + leastBodyHeight);
    Node* section = Node::create();
    section->setContentSize(width, height);
    placePlate(section, "row.png", {width / 2, height / 2}, {width, height});
    // The contents hang below the origin of `top` at negative heights. They can be lifted into the
    // section only now, when the height is known.
    top->setPositionY(height);
    section->addChild(top);
    return section;
}

}
