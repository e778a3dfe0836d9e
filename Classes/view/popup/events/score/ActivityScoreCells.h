#pragma once

#include <string>

#include "Classes/Ext/LayoutOwner.h"

namespace game {

class CCLabelZD;

/// Row for one way to earn points, from the table "activity_score".
class ActivityEarnPointCell : public Node, public LayoutOwner {
public:
    static ActivityEarnPointCell* create(const std::string& ruleId);
    bool init(const std::string& ruleId);

private:
    using Node::init;
    void bindLayout(LayoutBinder& layout) override;
    CCSafeObject<CCLabelZD> m_condition, m_condition_type, m_pointTxt;
};

/// Base class of the rows for a place in an event's ranking: a medal or a number, and the player's name.
class EventPlaceRow : public TableViewCell, public LayoutOwner {
public:
    /// Shows this place of the ranking. Does nothing if `place` is one of the ranking's header rows.
    void setData(const Dictionary* place);

protected:
    void bindLayout(LayoutBinder& layout) override;

private:
    CCSafeObject<CCLabelZD> m_nameTxt, m_numText, m_scoreTxt;
    CCSafeObject<Sprite> m_medal;
    CCSafeObject<NineSlice> m_background;
};

/// Row for a place in the ranking of one phase of an event, with the player's points.
class ActivityRankScoreCell : public EventPlaceRow {
public:
    static ActivityRankScoreCell* create(const Dictionary* place);
};

/// Row for a place in the ranking of a whole event.
class ActivityHistoryCell : public EventPlaceRow {
public:
    static ActivityHistoryCell* create(const Dictionary* place, int mode);
};

}
