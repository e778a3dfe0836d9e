/*
 * Collects the dictionaries of an engine array in a vector, leaving out null entries, so that
 * callers can loop without null checks.
 */
#include "Classes/Ext/rowsUnder.h"

namespace game {

std::vector<Dictionary*> rowsOf(const Array* list) {
    std::vector<Dictionary*> rows;
    for (unsigned i = 0; list && i < list->count(); ++i)
        if (Dictionary* row = list->dictAt(i)) rows.push_back(row);
    return rows;
}

std::vector<Dictionary*> rowsUnder(const Dictionary* data, const std::string& key) {
    return rowsOf(data ? data->arrayForKey(key) : nullptr);
}

}
