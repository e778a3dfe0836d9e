#pragma once

#include <initializer_list>

#include "Classes/Ext/Shorthand.h"

namespace game {

/// An entry for a dictionary, from a message's field that the server may leave out.
struct ReceivedField {
    bool isKnown;
    Field entry;
};

/// Adds the entries whose fields the message contains. A record that is updated from `row` then keeps its other values.
inline void fillKnown(Dictionary* row, std::initializer_list<ReceivedField> fields) {
    for (const ReceivedField& field : fields)
        if (field.isKnown) fill(row, {field.entry});
}

}
