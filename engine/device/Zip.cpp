/*
 * Unpacks an archive in two passes over its entries. The first checks the names and adds up the
 * declared sizes, so an archive that it rejects has written nothing to the disk. The second
 * creates the folders and writes each file under a temporary name before renaming it. If the
 * second pass fails or is stopped, files that are already complete stay.
 */
#include "engine/device/Zip.h"

#include <minizip/unzip.h>

#include <cstdio>
#include <memory>

#include "engine/device/Files.h"
#include "engine/device/Log.h"

namespace engine {

namespace {
using Archive = std::unique_ptr<void, int (*)(unzFile)>;

Archive open(const std::string& path) {
    Archive archive(unzOpen64(path.c_str()), unzClose);
    if (!archive) log::error("missing or damaged archive %s", path.c_str());
    return archive;
}

/// Returns whether an entry with this name would be unpacked inside the target folder.
bool staysInside(const std::string& name) {
    // An absolute name would leave the target if the folder is empty. A zero byte would end the
    // name early in C functions, so the path opened would differ from the one checked here.
    if (name.empty() || name[0] == '/' || name.find('\\') != std::string::npos || name.find('\0') != std::string::npos) return false;
    for (std::size_t start = 0; start <= name.size();) {
        std::size_t end = std::min(name.find('/', start), name.size());
        // Whole parts are compared, so "a/../b" is rejected and "a..b/c" is accepted.
        if (name.compare(start, end - start, "..") == 0) return false;
        start = end + 1;
    }
    return true;
}

bool currentEntry(unzFile archive, std::string& name, long long& size) {
    unz_file_info64 info;
    if (unzGetCurrentFileInfo64(archive, &info, nullptr, 0, nullptr, 0, nullptr, 0) != UNZ_OK) return false;
    name.assign(info.size_filename, '\0');
    size = static_cast<long long>(info.uncompressed_size);
    return unzGetCurrentFileInfo64(archive, nullptr, name.data(), name.size(), nullptr, 0, nullptr, 0) == UNZ_OK;
}

/// Passes the bytes of the current entry to `take`, until that returns false. Returns whether the whole entry was read and its checksum is
/// right.
template <class Take>
bool readCurrent(unzFile archive, Take take) {
    if (unzOpenCurrentFile(archive) != UNZ_OK) return false;
    char block[65536];
    int count = 0;
    bool taken = true;
    while (taken && (count = unzReadCurrentFile(archive, block, sizeof block)) > 0) taken = take(block, static_cast<std::size_t>(count));
    // The entry is closed first, whatever happened before. Closing reports a wrong checksum; a
    // negative count is a read error, while 0 is the end of the entry.
    return unzCloseCurrentFile(archive) == UNZ_OK && taken && count == 0;
}

/// Writes the current entry to a file. An existing file is replaced only if the whole entry can be read.
template <class Take>
bool writeCurrent(unzFile archive, const std::string& path, Take take) {
    std::string beside = path + ".part";
    Files::shared()->removeFile(beside);
    // Mode x fails if the file exists, so a leftover has to be removed first.
    std::FILE* file = std::fopen(beside.c_str(), "wbx");
    if (!file) return false;
    bool written =
        readCurrent(archive, [&](const char* block, std::size_t size) { return take(size) && std::fwrite(block, 1, size, file) == size; });
    // Closing writes out the last buffered bytes, so its failure counts too. It comes first so
    // that the file is closed even after a failed read.
    written = std::fclose(file) == 0 && written && Files::shared()->renameFile(beside, path);
    if (!written) Files::shared()->removeFile(beside);
    return written;
}
}

bool Zip::unpack(const std::string& path, const std::string& folder, long long limit,
                 const std::function<bool(long long, long long)>& progress) {
    Archive archive = open(path);
    if (!archive) return false;

    long long all = 0, done = 0, size = 0;
    std::string name;
    int step = unzGoToFirstFile(archive.get());
    for (; step == UNZ_OK; step = unzGoToNextFile(archive.get())) {
        bool sound = currentEntry(archive.get(), name, size) && staysInside(name);
        // With a limit of 100 and 80 bytes counted, an entry of 30 is rejected because only 20 are
        // left.
        if (!sound || size > limit - all) {
            log::error(sound ? "archive %s is too large, at %s" : "archive %s has an unsafe entry %s", path.c_str(), name.c_str());
            return false;
        }
        all += size;
    }

    std::string target = folder.empty() || folder.back() == '/' ? folder : folder + "/";
    // Count the unpacked bytes as well, because the sizes in the archive's directory may be wrong.
    bool isWanted = true;
    auto take = [&](std::size_t count) {
        done += static_cast<long long>(count);
        // Beyond the limit `isWanted` stays true, so an error is logged; a stop by `progress` logs
        // none.
        if (done <= limit && progress) isWanted = progress(done, all);
        return done <= limit && isWanted;
    };
    if (step == UNZ_END_OF_LIST_OF_FILE) step = unzGoToFirstFile(archive.get());
    for (; step == UNZ_OK; step = unzGoToNextFile(archive.get())) {
        // Here `step` is still UNZ_OK, so the loop's exit leads to the error at the end.
        if (!currentEntry(archive.get(), name, size)) break;
        bool isFolder = name.back() == '/';
        // "a/b.txt" gives the parent "a/". Without a slash, npos + 1 is 0, and the parent is the
        // target itself.
        std::string parent = target + name.substr(0, name.rfind('/') + 1);
        if (!Files::shared()->createDirectory(parent) || (!isFolder && !writeCurrent(archive.get(), target + name, take))) {
            if (isWanted) log::error("archive %s is damaged or cannot be unpacked, at %s", path.c_str(), name.c_str());
            return false;
        }
    }
    if (step == UNZ_END_OF_LIST_OF_FILE) return true;
    log::error("archive %s is damaged", path.c_str());
    return false;
}

}
