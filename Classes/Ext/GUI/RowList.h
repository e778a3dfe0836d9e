#pragma once

#include <vector>

#include "Classes/engine.h"

namespace game {

/// Vertical list for a few rows, all of which exist at once. The list scrolls only if they do not fit.
class RowList : public ScrollView {
public:
    static RowList* create(Size size);
    /// Replaces all rows. The first one is at the top, and each is as high as its content size. Keeps the scroll position.
    void setRows(const std::vector<Node*>& rows, float gap = 3);
    /// Returns the height in points that the rows leave free.
    float getSpareHeight() const { return std::max(0.0f, m_size.height - getContentSize().height); }

private:
    Size m_size;
};

}
