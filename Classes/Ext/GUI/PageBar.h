#pragma once

#include <functional>
#include "Classes/Ext/LayoutOwner.h"

namespace game {

class CCLabelZD;

/// Buttons for the first, previous, next and last page, around the number of the present one.
class PageBar : public Node, public LayoutOwner {
public:
    using Listener = std::function<void(int page)>;
    /// Pages count from 1. The listener hears of each turn; it must not keep the bar's view alive.
    static PageBar* create(int pageCount, Listener listener = nullptr);
    bool init(int pageCount, Listener listener);
    int getPage() const { return m_page; }

private:
    using Node::init;
    void bindLayout(LayoutBinder& layout) override;
    void onFirstClick(Object*, ControlEvent) { turnTo(1); }
    void onPreviousClick(Object*, ControlEvent) { turnTo(m_page - 1); }
    void onNextClick(Object*, ControlEvent) { turnTo(m_page + 1); }
    void onLastClick(Object*, ControlEvent) { turnTo(m_pageCount); }
    void turnTo(int page);
    void showPage();

    int m_page = 1, m_pageCount = 1;
    Listener m_listener;
    CCSafeObject<CCLabelZD> m_pageLabel;
    CCSafeObject<Button> m_firstBtn, m_previousBtn, m_nextBtn, m_lastBtn;
};

}
