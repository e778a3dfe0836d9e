/*
 * Builds two cells for one side of a battle: the leader with the battle figures, and the list of
 * bonuses. The leader cell is created empty and then filled through setParam and setName, which
 * write to different nodes and can come in either order. The bonus cell is filled within init: it
 * picks the attributes that apply to this side, adds a line for each and then grows by the lines
 * that the layout has no room for.
 */
#include "Classes/view/popup/mail/reports/content/MailSideCells.h"

#include "Classes/Ext/texts.h"
#include "Classes/controller/lord/GeneralManager.h"
#include "Classes/view/guiExt/PlayerHead.h"
#include "Classes/view/popup/mail/reports/BattleSide.h"

namespace game {

namespace {
constexpr float paramHeight = 30;
}

void MailFightLeaderCell::bindLayout(LayoutBinder& layout) {
    BIND_MEMBERS(layout, m_nameLabel, m_levelLabel, m_pointLabel, m_underlineSpr, m_picNode, m_touchNode, m_bgRed, m_bgBlue, m_iconAttSpr,
                 m_iconDefSpr, m_paramNode, m_powerLabel, m_kilLabel, m_hurtLabel, m_leftLabel, m_trapLabel, m_deadLabel);
}

void MailFightLeaderCell::setParam(int power, int kill, int hurt, int left, int trap, int dead) {
    m_powerLabel->setString(lang(texts::powerInBattle, CC_CMDITOA(power)));
    m_kilLabel->setString(lang(texts::killsInBattle, CC_CMDITOA(kill)));
    m_hurtLabel->setString(lang(texts::woundedInBattle, CC_CMDITOA(hurt)));
    m_leftLabel->setString(lang(texts::survivorsInBattle, CC_CMDITOA(left)));
    m_trapLabel->setString(lang(texts::trapsLostInBattle, CC_CMDITOA(trap)));
    m_deadLabel->setString(lang(texts::deadInBattle, CC_CMDITOA(dead)));
}

void MailFightLeaderCell::setName(const std::string& name, int tileIndex, bool isAttacker, const std::string& picture,
                                  const std::string& level) {
    constexpr float oneLine = 24, shortHeader = 160, lift = 20, headSide = 120;
    // The height limit of 48 lets a long name wrap onto a second line before it is cut.
    showCut(m_nameLabel, name, getContentSize().width, 2 * oneLine);
    if (m_nameLabel->getContentSize().height <= oneLine) {
        setHeight(m_bgRed, shortHeader);
        setHeight(m_bgBlue, shortHeader);
        // A name on one line needs less room, so the backgrounds shrink and the figures move up.
        // The move is relative to the current position, so call setName once per cell.
        raiseBy(m_paramNode, lift);
    }
    m_levelLabel->setString(level);
    showTileLink(plainTileText(tileIndex), m_pointLabel, m_underlineSpr);
    linkToTile(m_touchNode, tileIndex);
    PlayerHead::showIn(m_picNode, headSide, picture);
    for (Node* node : {m_bgRed, m_iconAttSpr}) node->setVisible(isAttacker);
    for (Node* node : {m_bgBlue, m_iconDefSpr}) node->setVisible(!isAttacker);
}

bool MailArmyParamCell::init(const MailInfo* mail, bool isAttacker) {
    constexpr int laidOutLines = 2;
    if (!load("MailArmyParamCell")) return false;
    m_bgRed->setVisible(isAttacker);
    m_bgBlue->setVisible(!isAttacker);
    m_nameLabel->setString(lang(texts::battleBonuses));
    initParam(BattleSide(*mail, isAttacker).effects, isAttacker);
    // initParam has counted the lines, so this must follow it. The layout has room for two: five
    // bonuses add 30 * (5 - 2) = 90, while none, one or two add nothing.
    const float growth = paramHeight * std::max(0, m_count - laidOutLines);
    growBy(this, growth);
    growBy(m_bg, growth);
    // Positions count from the lower edge, so the content has to rise by the growth to keep its
    // distance from the upper edge.
    raiseBy(m_baseNode, growth);
    return true;
}

void MailArmyParamCell::bindLayout(LayoutBinder& layout) {
    BIND_MEMBERS(layout, m_baseNode, m_bg, m_bgRed, m_bgBlue, m_nameLabel, m_nameLabel1, m_numLabel1);
}

void MailArmyParamCell::initParam(const Array* effects, bool isAttacker) {
    // This list sets which attributes can appear and in what order. Unknown ids, attributes
    // without a type and those that do not apply to this side get no line.
    for (const int id : generals()->placeAttributes["mail"]) {
        const auto found = generals()->attributes.find(id);
        if (found == generals()->attributes.end()) continue;
        const AttributeInfo& attribute = found->second;
        if (!attribute.type || !(isAttacker ? attribute.attack : attribute.defend)) continue;
        // An attribute that no entry mentions still gets its line, with the value 0. If several
        // entries have it, the last one counts.
        int value = 0;
        for (const Dictionary* effect : entriesOf(effects))
            if (effect->has(attribute.effect)) value = effect->intForKey(attribute.effect);
        // A value of 15 reads "+15%", or "+15" if `show` is set.
        addParam(lang(attribute.name), "+" + CC_ITOA(value) + (attribute.show ? "" : "%"));
    }
}

void MailArmyParamCell::addParam(const std::string& name, const std::string& value) {
    constexpr float nameWidth = 190;
    // The count is read before it goes up, so the first line lies at 0 and the third at 60.
    const float way = paramHeight * m_count++;
    addLabelBelow(m_nameLabel1, way, name, 0)->setMaxScaleXByWidth(nameWidth);
    addLabelBelow(m_numLabel1, way, value, 1);
}

}
