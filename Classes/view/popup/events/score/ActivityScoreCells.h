#pragma once

#include <string>

#include "Classes/Ext/LayoutOwner.h"

namespace game {

class CCLabelZD;

/// One way to earn points, by its row of the table "activity_score".
class ActivityEarnPointCell : public Node, public LayoutOwner {
public:
    static ActivityEarnPointCell* create(const std::string& ruleId);
    bool init(const std::string& ruleId);

private:
    using Node::init;
    void bindLayout(LayoutBinder& layout) override;
    CCSafeObject<CCLabelZD> m_condition, m_condition_type, m_pointTxt;
};

/// A place in an event's ranking: a medal or number, and the name.
class EventPlaceRow : public TableViewCell, public LayoutOwner {
public:
    /// Rows that head a ranking change nothing.
    void setData(const Dictionary* place);

protected:
    void bindLayout(LayoutBinder& layout) override;

private:
    CCSafeObject<CCLabelZD> m_nameTxt, m_numText, m_scoreTxt;
    CCSafeObject<Sprite> m_medal;
    CCSafeObject<NineSlice> m_background;
};

/// A place in a phase, with its points.
class ActivityRankScoreCell : public EventPlaceRow {
public:
    static ActivityRankScoreCell* create(const Dictionary* place);
};

/// A place in a whole run.
class ActivityHistoryCell : public EventPlaceRow {
public:
    static ActivityHistoryCell* create(const Dictionary* place, int mode);
};

}
