#pragma once

#include <cstdint>
#include <vector>

#include "engine/base/Object.h"

namespace engine {

class Dictionary;

/// List of reference-counted objects. Entries may be null, and `objectAtIndex` returns null for an index past the end.
class Array : public Object {
public:
    static Array* create();
    static Array* createWithCapacity(unsigned capacity);
    static Array* createWithArray(const Array* other);

    unsigned count() const { return static_cast<unsigned>(m_items.size()); }
    Object* objectAtIndex(long index) const;
    /// Returns the entry as a T; null if it is missing or of another class.
    template <class T>
    T* at(long index) const {
        return dynamic_cast<T*>(objectAtIndex(index));
    }
    /// `stringAt` returns a value as text, `intAt` and `longAt` return it as a number, whatever its class. If there is no value at the
    /// index, they return "" or 0.
    std::string stringAt(long index) const;
    int intAt(long index) const;
    std::int64_t longAt(long index) const;
    Dictionary* dictAt(long index) const { return at<Dictionary>(index); }

    Object* firstObject() const { return objectAtIndex(0); }
    Object* lastObject() const { return objectAtIndex(static_cast<long>(m_items.size()) - 1); }
    bool containsObject(const Object* object) const;
    /// Returns the index of this object, or −1 if the list does not contain it. An equal object does not count.
    long indexOfObject(const Object* object) const;

    void addObject(Object* object);
    void addObjectsFromArray(const Array* other);
    /// Inserts the object before the entry at `index`. If the index is past the end, appends the object.
    void insertObject(Object* object, long index);
    void removeObject(const Object* object);
    void removeObjectAtIndex(long index);
    void removeAllObjects();
    void exchangeObjectAtIndex(long first, long second);
    void reverseObjects();

    std::vector<Ref<Object>>::const_iterator begin() const { return m_items.begin(); }
    std::vector<Ref<Object>>::const_iterator end() const { return m_items.end(); }

private:
    std::vector<Ref<Object>> m_items;
};

}
