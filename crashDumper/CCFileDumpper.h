#pragma once

#include <string>

namespace game {

/// File for a crash report. The path is stored before any crash, so that writing the report allocates no memory.
class CCFileDumpper {
public:
    explicit CCFileDumpper(const std::string& path) : m_path(path) {}
    const std::string& getFilePath() const { return m_path; }
    bool isFileExist() const;
    bool deleteFile() const;
    /// Replaces the contents of the file by `text`. Returns whether all of the text was written.
    bool write(const char* text) const;
    std::string read() const;

private:
    std::string m_path;
};

}
