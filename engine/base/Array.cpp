/*
 * Implements a list on a vector of counted references. Lookups check the index and give null or a
 * default instead of failing, and removals ignore a bad index, so callers can pass on the −1 of a
 * failed search. Copying a list shares its objects and does not clone them.
 */
#include "engine/base/Array.h"

#include <algorithm>

#include "engine/base/Values.h"

namespace engine {

Array* Array::create() { return static_cast<Array*>((new Array)->autorelease()); }

Array* Array::createWithCapacity(unsigned capacity) {
    Array* array = create();
    // The capacity is only a hint, and the limit keeps a huge value from reserving much memory up
    // front. A longer list still grows as needed.
    array->m_items.reserve(std::min(capacity, 4096u));
    return array;
}

Array* Array::createWithArray(const Array* other) {
    Array* array = create();
    array->addObjectsFromArray(other);
    return array;
}

// The index is signed so that −1, which `lastObject` passes for an empty list, gives null and does
// not wrap to a large position.
Object* Array::objectAtIndex(long index) const {
    return index >= 0 && index < static_cast<long>(m_items.size()) ? m_items[index].get() : nullptr;
}

// An entry that is null or not a `Value`, such as a nested array, also gives the default here and
// in the two number getters below.
std::string Array::stringAt(long index) const {
    Value* value = at<Value>(index);
    return value ? value->stringValue() : "";
}

int Array::intAt(long index) const {
    Value* value = at<Value>(index);
    return value ? value->intValue() : 0;
}

std::int64_t Array::longAt(long index) const {
    Value* value = at<Value>(index);
    return value ? value->longValue() : 0;
}

bool Array::containsObject(const Object* object) const { return indexOfObject(object) >= 0; }

// Compares addresses and returns the first match. Searching for null finds the first null entry.
long Array::indexOfObject(const Object* object) const {
    auto found = std::find_if(m_items.begin(), m_items.end(), [&](const Ref<Object>& item) { return item.get() == object; });
    return found == m_items.end() ? -1 : found - m_items.begin();
}

void Array::addObject(Object* object) { m_items.emplace_back(object); }

void Array::addObjectsFromArray(const Array* other) {
    if (!other) return;
    std::vector<Ref<Object>> more = other->m_items;  // a copy, because `other` may be this array
    m_items.insert(m_items.end(), more.begin(), more.end());
}

void Array::insertObject(Object* object, long index) {
    // A negative index inserts at the front. In a list of 3, index −2 becomes 0 and index 9
    // becomes 3.
    long place = std::clamp(index, 0L, static_cast<long>(m_items.size()));
    m_items.insert(m_items.begin() + place, Ref<Object>(object));
}

// Removes only the first occurrence. If the object is absent, the index is −1 and the call has no
// effect.
void Array::removeObject(const Object* object) { removeObjectAtIndex(indexOfObject(object)); }

// Release removed objects last: their destructors may read this array.
void Array::removeObjectAtIndex(long index) {
    if (index < 0 || index >= static_cast<long>(m_items.size())) return;
    Ref<Object> last = std::move(m_items[index]);
    m_items.erase(m_items.begin() + index);
}

void Array::removeAllObjects() {
    std::vector<Ref<Object>> last;
    // After the swap the list is already empty when the objects are released on return.
    last.swap(m_items);
}

void Array::exchangeObjectAtIndex(long first, long second) {
    long size = static_cast<long>(m_items.size());
    // One bad index leaves both entries where they are.
    if (first < 0 || second < 0 || first >= size || second >= size || first == second) return;
    std::swap(m_items[first], m_items[second]);
}

void Array::reverseObjects() { std::reverse(m_items.begin(), m_items.end()); }

}
