/*
 * Builds two small views of a reward from its type, id and count: a row loaded from a layout,
 * which can be greyed, and a picture with labels placed in code.
 */
#include "Classes/view/popup/mail/reading/MailRewardCells.h"

#include "Classes/Ext/CCBLoadFile.h"
#include "Classes/view/guiExt/GeneralHeadPic.h"
#include "Classes/view/popup/mail/reading/mailParts.h"

namespace game {

DetailRewardCell* DetailRewardCell::create(int type, int id, int count, int, bool isGrey) {
    DetailRewardCell* cell = initialised(new DetailRewardCell);
    // Binds the members that setData fills, so it has to succeed first. Without a layout the
    // caller gets null.
    const Node* layout = CCBLoadFile("QuestCellInfoTaskReward", cell, cell);
    if (!layout) return nullptr;
    cell->setContentSize(layout->getContentSize());
    cell->setData(type, id, count, isGrey);
    return cell;
}

void DetailRewardCell::bindLayout(LayoutBinder& layout) { BIND_MEMBERS(layout, m_picNode, m_nameText, m_numText); }

void DetailRewardCell::setData(int type, int id, int count, bool isGrey) {
    constexpr float iconSide = 64;
    Node* icon = addRewardPicture(m_picNode, {type, id}, iconSide, {});
    m_nameText->setString(nameOfReward({type, id}));
    m_numText->setString(CC_CMDITOA(count));
    if (!isGrey) return;
    for (Node* node : std::initializer_list<Node*>{icon, m_nameText, m_numText}) node->setColor(takenGrey);
}

ItemAndGeneralCell* ItemAndGeneralCell::create(int type, int id, int count) {
    constexpr Size size{100, 150};
    constexpr Color3 ink{56, 8, 0};
    // Goods and generals are named by type and id, while other rewards are resources, whose name
    // depends on the type alone.
    const bool hasRow = type == REWARD_GOODS || type == REWARD_GENERAL;
    ItemAndGeneralCell* cell = initialised(new ItemAndGeneralCell);
    cell->setContentSize(size);
    Node* picture = GeneralHeadPic::create(CC_ITOA(id), -1, type);
    // Leaves 5 units above a picture anchored at its centre: at a height of 100, y is 150 - 50 - 5
    // = 95.
    picture->setPosition(0, size.height - picture->getContentSize().height / 2 - 5);
    cell->addChild(picture);
    addLabel(cell, CC_CMDITOA(count), 20, ink, {0, 25}, {0.5f, 0.5f});
    addLabel(cell, hasRow ? nameOfReward({type, id}) : CCCommonUtils::getResourceProductByType(type), 20, ink, {0, 5}, {0.5f, 0.5f});
    return cell;
}

}
