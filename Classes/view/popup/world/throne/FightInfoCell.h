#pragma once

#include <string>

#include "Classes/Ext/LayoutOwner.h"
#include "engine/text/RichLabel.h"

namespace game {

class CCLabelZD;

/// An entry in the throne's history: a battle for the throne or a king's reign.
class FightInfo : public Object {
public:
    enum Kind { Fight = 1, King = 2 };
    static FightInfo ofFight(const Dictionary* row);
    static FightInfo ofKing(const Dictionary* row);

    Kind kind = Fight;
    int time = 0, picVer = 0, period = 0;
    /// The description of a battle, as rich text with colour tags. Empty for a king.
    std::string text;
    std::string pic, abbr, name, uid;
};

/// A row of the throne's history.
class FightInfoCell : public TableViewCell, public LayoutOwner {
public:
    static FightInfoCell* create() { return initialised(new FightInfoCell); }
    bool init() override;
    void setData(const FightInfo& info, int index);
    static float heightOf(const FightInfo& info);

private:
    void bindLayout(LayoutBinder& layout) override;
    void showKing(const FightInfo& king);
    void showFight(const FightInfo& fight);

    CCSafeObject<CCLabelZD> m_timeTxt, m_txt1, m_txt2, m_txt3;
    CCSafeObject<Node> m_moveNode, m_icon, m_historyNode, m_kingNode;
    CCSafeObject<RichLabel> m_sentence;
};

}
