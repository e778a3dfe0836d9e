/*
 * Shows a long text as a table with one row per paragraph and measures the rows in batches, so
 * that the whole text isn't laid out at once. m_heights holds the heights known so far. Its size
 * is also the row count, so the table has no row without a height. update() runs each frame and
 * adds a batch when the end of the measured rows is near.
 */
#include "Classes/view/popup/account/start/KoreaTextTab.h"

#include "Classes/Ext/CCLabelZD.h"

namespace game {

namespace {
constexpr float textWidth = 500, fontSize = 22, nearEnd = 50;
constexpr int paragraphsAtOnce = 6;

/// Table row with one paragraph.
class KoreaTextCell : public TableViewCell {
public:
    static KoreaTextCell* create(const std::string& paragraph) { return initialised(new KoreaTextCell, paragraph); }
    bool init(const std::string& paragraph) {
        if (!TableViewCell::init()) return false;
        // An empty paragraph becomes a space, so that the label still has text to take its height
        // from.
        Label* label = Label::create(paragraph.empty() ? " " : paragraph, "", fontSize);
        label->setDimensions(Size(textWidth, 0));
        label->setHorizontalAlignment(TextAlign::Left);
        label->setAnchorPoint(0, 0);
        addChild(label);
        setContentSize(label->getContentSize());
        return true;
    }

private:
    using TableViewCell::init;
};
}

KoreaTextTab* KoreaTextTab::create(const std::vector<std::string>& paragraphs, Node* container) {
    return initialised(new KoreaTextTab, paragraphs, container);
}

bool KoreaTextTab::init(const std::vector<std::string>& paragraphs, Node* container) {
    if (!Node::init()) return false;
    m_paragraphs = paragraphs;
    m_table = TableView::create(this, container->getContentSize());
    m_table->setDirection(ScrollDirection::Vertical);
    m_table->setVerticalFillOrder(TableView::FillOrder::TopDown);
    addChild(m_table);
    container->addChild(this);
    update(0);
    scheduleUpdate();
    return true;
}

void KoreaTextTab::update(float) {
    // The offset's y is 0 at the end of the rows and negative above it, so at -50 or less there
    // are still enough rows below.
    if (m_heights.size() == m_paragraphs.size() || m_table->getContentOffset().y <= -nearEnd) return;
    // New rows change the offset of every position, so the distance from the top is kept instead.
    // With 1000 of rows in a view 400 high, offset -40 is 560 from the top. After 600 more, the
    // minimum is -1200 and the new offset -640.
    const float scrolled = m_table->getContentOffset().y - m_table->minContainerOffset().y;
    for (int i = 0; i < paragraphsAtOnce && m_heights.size() < m_paragraphs.size(); ++i)
        m_heights.push_back(std::floor(KoreaTextCell::create(m_paragraphs[m_heights.size()])->getContentSize().height));
    m_table->reloadData();
    m_table->setContentOffset(Point(0, m_table->minContainerOffset().y + scrolled));
}

Size KoreaTextTab::tableCellSizeForIndex(TableView*, long index) { return {textWidth, m_heights[index]}; }

TableViewCell* KoreaTextTab::tableCellAtIndex(TableView* table, long index) {
    // Discard the recycled row: a row has nothing but its text, so a new one is as cheap.
    table->dequeueCell();
    return KoreaTextCell::create(m_paragraphs[index]);
}

}
