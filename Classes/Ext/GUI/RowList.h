#pragma once

#include <vector>

#include "Classes/engine.h"

namespace game {

/// A short vertical list whose rows are all there at once. It scrolls only when they do not fit.
class RowList : public ScrollView {
public:
    static RowList* create(Size size);
    /// In place of those before, from above, each as high as its own size. The list stays where it was scrolled to.
    void setRows(const std::vector<Node*>& rows, float gap = 3);
    /// How much of its room the rows leave free.
    float getSpareHeight() const { return std::max(0.0f, m_size.height - getContentSize().height); }

private:
    Size m_size;
};

}
