#pragma once

#include <cstddef>
#include <unordered_map>
#include <utility>

namespace engine {

/// Cache that drops entries which have not been used for a while. It consists of a newer and an older half, and each use moves an entry to
/// the newer one. When the newer half is full, the entries of the older half are dropped, and the newer half becomes the older one.
template <class Key, class Value, class Hash>
class RecentCache {
public:
    explicit RecentCache(std::size_t capacity) : m_capacity(capacity) {}

    const Value* find(const Key& key) {
        auto young = m_young.find(key);
        if (young != m_young.end()) return &young->second.first;
        auto old = m_old.find(key);
        if (old == m_old.end()) return nullptr;
        auto entry = std::move(old->second);
        m_old.erase(old);
        return &store(key, std::move(entry));
    }
    /// Adds an entry that takes `cost` of the capacity.
    const Value& put(const Key& key, Value value, std::size_t cost = 1) { return store(key, {std::move(value), cost}); }

private:
    using Map = std::unordered_map<Key, std::pair<Value, std::size_t>, Hash>;

    const Value& store(const Key& key, std::pair<Value, std::size_t> entry) {
        if (m_cost >= m_capacity) {
            m_old = std::exchange(m_young, Map());
            m_cost = 0;
        }
        m_cost += entry.second;
        return m_young.insert_or_assign(key, std::move(entry)).first->second.first;
    }

    Map m_young, m_old;
    std::size_t m_capacity, m_cost = 0;
};

}
