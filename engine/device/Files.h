#pragma once

#include <functional>
#include <memory>
#include <string>
#include <vector>

namespace engine {

/// Finds and reads the package's files and those that the game wrote. Reading is safe on any thread.
class Files {
public:
    static Files* shared();

    /// Where a relative name stands: the search paths first, in order, then the package. "" when nowhere.
    std::string fullPathForFilename(const std::string& name) const;
    bool isFileExist(const std::string& name) const;
    /// Whole contents; false when it cannot be read.
    bool read(const std::string& name, std::string& contents) const;
    std::string getString(const std::string& name) const;
    /// The first and the last bytes of a large file, which is quicker; all of another. False when it cannot be read.
    bool glance(const std::string& name, std::string& contents, bool& isWhole) const;
    /// Writes beside the target first, so that a file is never half written. Absolute paths only.
    bool write(const std::string& path, const std::string& contents) const;
    /// What a process that was killed while it wrote this file has left beside it. "*" in the name stands for anything.
    void removeDrafts(const std::string& path) const;

    /// The folder that the game may write to; ends in "/".
    std::string getWritablePath() const;
    void setWritablePath(const std::string& path);
    /// Folders of the package, searched in order; the shell hands in a reader for packed assets instead.
    void setPackagePaths(const std::vector<std::string>& folders);
    using AssetReader = std::function<bool(const std::string& name, std::string* contents)>;
    /// With null contents it only tells whether the asset exists.
    void setAssetReader(AssetReader reader);
    /// Searched before the package, the latest first.
    void addSearchPath(const std::string& folder);
    void removeSearchPath(const std::string& folder);

    bool createDirectory(const std::string& path) const;
    bool removeDirectory(const std::string& path) const;
    bool removeFile(const std::string& path) const;
    bool renameFile(const std::string& from, const std::string& to) const;

private:
    Files();
    struct State;
    std::unique_ptr<State> m_state;
};

}
