#pragma once

#include <vector>

#include "Classes/engine.h"

namespace game {

/// Vertical list for a few rows, which the view creates all at once. The list scrolls only if the rows do not fit.
class RowList : public ScrollView {
public:
    /// Unless `keepsHeight` is set, `setRows` may shorten the list, so that its lower edge cuts off a row.
    static RowList* create(Size size, bool keepsHeight = false);
    /// Replaces all rows, and keeps the scroll position. The first row is at the top. Each row is as high as its content size.
    void setRows(const std::vector<Node*>& rows, float gap = 3);
    /// Returns the height in points that is left free below the rows.
    float getSpareHeight() const { return std::max(0.0f, m_size.height - getContentSize().height); }

private:
    Size m_size;
    bool m_keepsHeight = false;
};

}
