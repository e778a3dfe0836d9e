#pragma once

#include <cstdint>
#include <map>
#include <string>
#include <vector>

namespace server {

/// One row of the game's static tables. A missing row is an empty one, which converts to false. Missing values are "" or 0.
class Row {
public:
    explicit operator bool() const { return !m_values.empty(); }
    const std::string& text(const std::string& name) const;
    std::int64_t number(const std::string& name) const;
    double real(const std::string& name) const;
    void set(const std::string& name, const std::string& value) { m_values[name] = value; }

private:
    std::map<std::string, std::string> m_values;
};

/// The static tables of the game's data, without the updates that a client may have installed. Each is read only once.
namespace tables {
const Row& row(const std::string& table, int id);
const std::map<int, Row>& rows(const std::string& table);
}

/// Splits text at a separator and leaves out empty parts.
std::vector<std::string> split(const std::string& text, char separator);
/// Parses a list of pairs of numbers, such as "id;count|id;count".
std::vector<std::pair<int, int>> pairs(const std::string& text);

}
