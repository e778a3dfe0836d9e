#include "Classes/view/popup/account/start/ClauseView.h"

#include "Classes/Ext/CCBLoadFile.h"
#include "Classes/Ext/GUI/PageLayout.h"
#include "Classes/Ext/GUI/lists.h"
#include "Classes/Ext/LocalController.h"
#include "Classes/Ext/texts.h"
#include "Classes/app/ViewTable.h"

namespace game {

namespace {
const ViewEntry<ClauseView> s_entry("ClauseView", [] { return ClauseView::create(); });

constexpr float gap = 12;
constexpr const char* paragraphIds[] = {"client.terms1", "client.terms2", "client.terms3", "client.terms4", "client.terms5"};

/// Table row with one paragraph; the row is as high as the text.
class ClauseViewCell : public TableViewCell, public LayoutOwner {
public:
    static ClauseViewCell* create() { return initialised(new ClauseViewCell); }
    bool init() override { return TableViewCell::init() && CCBLoadFile("ClauseViewCell.ccbi", this, this); }
    void setData(const std::string& line) {
        m_labDes->setString(line);
        setContentSize(m_labDes->getContentSize() + Size(0, gap));
    }

private:
    void bindLayout(LayoutBinder& layout) override { BIND_MEMBERS(layout, m_labDes); }

    CCSafeObject<Label> m_labDes;
};
}

ClauseView* ClauseView::create() { return initialised(new ClauseView); }

bool ClauseView::init() {
    ClauseViewCell* measure = ClauseViewCell::create();
    if (!measure || !initWithLayout("ClauseView")) return false;
    setShowUItype(HudPage);
    stretchToWindow({m_container}, {m_bottomNode});
    for (const char* id : paragraphIds) {
        measure->setData(m_lines.emplace_back(lang(id)));
        m_sizes.push_back(measure->getContentSize());
    }
    addTable(m_container, this);
    return true;
}

void ClauseView::bindLayout(LayoutBinder& layout) { BIND_MEMBERS(layout, m_container, m_bottomNode); }

void ClauseView::onEnter() {
    PopupBaseView::onEnter();
    setTitleName(lang(texts::termsOfService));
}

Size ClauseView::tableCellSizeForIndex(TableView*, long index) { return m_sizes[index]; }

TableViewCell* ClauseView::tableCellAtIndex(TableView* table, long index) {
    auto* cell = static_cast<ClauseViewCell*>(table->dequeueCell());
    if (!cell) cell = ClauseViewCell::create();
    cell->setData(m_lines[index]);
    return cell;
}

}
