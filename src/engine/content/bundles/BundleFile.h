/// The file of an asset bundle. All numbers are little-endian:
///
///     8 bytes  "CONTENT" and the format's number, 1
///     uint32   length of the index, uint32 its CRC-32
///     index    int32 count, then for each file: text path, uint64 place in the bundle, uint32 stored length,
///              uint32 full length, uint32 CRC-32 of what is stored, uint8 packing (0 as it is, 1 Snappy)
///     ...      what is stored
///
/// What an asset is follows from its path's extension.
#pragma once

#include "engine/content/ContentFiles.h"
#include "engine/content/bundles/AssetBundle.h"

#include <memory>

namespace engine {

class BundleFile : public ContentFiles {
public:
    static FileResult<std::shared_ptr<const BundleFile>> Open(const std::string& file,
                                                              BundleCheck check = BundleCheck::Index);
    ~BundleFile() override;

    FileResult<std::string> Read(size_t file) const override;

private:
    struct Entry {
        uint64_t start;
        uint32_t storedLength;
        uint32_t fullLength;
        uint32_t checksum;
        uint8_t packing;
    };

    BundleFile() = default;
    void ReadIndex(const std::string& file);
    void CheckEntries() const;
    /// Raises an Error for what lies behind the file's end.
    void RequireBytes(uint64_t start, size_t length) const;
    std::string ReadBytes(uint64_t start, size_t length) const;
    void ReadInto(char* bytes, uint64_t start, size_t length) const;

    int m_descriptor = -1;
    uint64_t m_length = 0;
    std::vector<Entry> m_entries;
};

struct BundledFile {
    std::string path;
    std::string bytes;
};
FileResult<> WriteBundleFile(const std::string& file, const std::vector<BundledFile>& files);

} // namespace engine
