#include "Classes/Ext/rowsUnder.h"

namespace game {

std::vector<Dictionary*> rowsUnder(const Dictionary* data, const std::string& key) {
    std::vector<Dictionary*> rows;
    const Array* list = data ? data->arrayForKey(key) : nullptr;
    for (unsigned i = 0; list && i < list->count(); ++i)
        if (Dictionary* row = list->dictAt(i)) rows.push_back(row);
    return rows;
}

}
