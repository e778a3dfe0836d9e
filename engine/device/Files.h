#pragma once

#include <functional>
#include <memory>
#include <string>
#include <vector>

namespace engine {

/// Finds and reads the files of the package and those that the game has written. Reading is safe on any thread.
class Files {
public:
    static Files* shared();

    /// Returns the path of a file, or "" if there is no such file. Searches a relative name in the search paths, in order, then in the
    /// package. For a file that only the asset reader finds, returns `name`.
    std::string fullPathForFilename(const std::string& name) const;
    bool isFileExist(const std::string& name) const;
    /// Reads the whole file. Returns false if it cannot be read.
    bool read(const std::string& name, std::string& contents) const;
    std::string getString(const std::string& name) const;
    /// Reads a file of up to 64 kB completely. Of a larger file, may read only the first and the last 64 bytes, and then sets `isWhole` to
    /// false: they show an image's size and whether the file is complete. Returns false if the file cannot be read.
    bool glance(const std::string& name, std::string& contents, bool& isWhole) const;
    /// Writes a temporary file and then renames it, so that the target is never incomplete. The path must be absolute.
    bool write(const std::string& path, const std::string& contents) const;
    /// Removes temporary files that an interrupted `write` has left beside this path. No `write` to the path may be running. The name may
    /// contain wildcards.
    void removeDrafts(const std::string& path) const;

    /// Returns the folder to which the game may write; ends in "/".
    std::string getWritablePath() const;
    void setWritablePath(const std::string& path);
    /// Sets the folders of the package, which are searched in order. On Android, an asset reader takes their place.
    void setPackagePaths(const std::vector<std::string>& folders);
    using AssetReader = std::function<bool(const std::string& name, std::string* contents)>;
    /// Sets the function that reads a file of the package and returns whether the file exists. If `contents` is null, the function must
    /// only check that.
    void setAssetReader(AssetReader reader);
    /// Adds a folder that is searched before the package and before the folders added earlier.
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
