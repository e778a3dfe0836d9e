#pragma once

#include <string>

namespace game {

/// One report file. The name is settled when it is made, so that writing needs no memory.
class CCFileDumpper {
public:
    explicit CCFileDumpper(const std::string& path) : m_path(path) {}
    const std::string& getFilePath() const { return m_path; }
    bool isFileExist() const;
    bool deleteFile() const;
    /// Replaces the contents; true when all of it was written.
    bool write(const char* text) const;
    std::string read() const;

private:
    std::string m_path;
};

}
