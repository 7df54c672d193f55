/*
 * Reads and writes the bundle format: a header of 16 bytes, an index with one entry per file, then
 * the stored bytes in index order. Open reads the header and index and keeps the descriptor,
 * through which Read later fetches one file by its place in the index. Lengths are held against
 * the file's size before memory is taken for the stored bytes, and checksums are compared before
 * anything is unpacked. The inner methods throw, while Open and Read turn that into a FileError.
 */
#include "engine/content/bundles/BundleFile.h"
#include "engine/base/ByteReader.h"
#include "engine/base/ByteWriter.h"
#include "engine/base/Error.h"

#include <fcntl.h>
#include <snappy.h>
#include <sys/stat.h>
#include <unistd.h>
#include <zlib.h>

namespace engine {

namespace {

constexpr std::string_view Signature("CONTENT\x01", 8);
constexpr size_t HeaderLength = Signature.size() + 8;
// 1 byte at least for the path's text, 8 for the start, 4 each for stored length, full length and
// checksum, and 1 for the packing, so 22.
constexpr size_t ShortestEntry = 1 + 8 + 4 + 4 + 4 + 1;

// These values are written into bundles, so they must keep their numbers, 0 and 1.
enum Packing : uint8_t { AsItIs, Snappy };

/// Snappy can't grow its input more, so a larger length is damage, not a reason to take memory.
constexpr uint64_t LargestGrowth = 64;

/// `before` is that of the bytes before these.
uint32_t Checksum(std::string_view bytes, uint32_t before = 0) {
    return static_cast<uint32_t>(crc32_z(before, reinterpret_cast<const Bytef*>(bytes.data()), bytes.size()));
}

std::span<const uint8_t> AsBytes(std::string_view text) {
    return {reinterpret_cast<const uint8_t*>(text.data()), text.size()};
}

} // namespace

FileResult<std::shared_ptr<const BundleFile>> BundleFile::Open(const std::string& file, BundleCheck check) {
    const std::shared_ptr<BundleFile> bundle(new BundleFile);
    try {
        bundle->ReadIndex(file);
        if (check == BundleCheck::Everything) bundle->CheckEntries();
    } catch (const std::exception& error) {
        // The descriptor is below zero only if open itself failed; whatever goes wrong later is
        // Other, and the destructor then closes the descriptor.
        const auto code = bundle->m_descriptor < 0 ? FileErrorCode::NotFound : FileErrorCode::Other;
        return FileError{code, error.what()};
    }
    return std::shared_ptr<const BundleFile>(bundle);
}

BundleFile::~BundleFile() {
    if (m_descriptor >= 0) ::close(m_descriptor);
}

void BundleFile::ReadIndex(const std::string& file) {
    m_descriptor = ::open(file.c_str(), O_RDONLY | O_CLOEXEC);
    struct stat status;
    if (m_descriptor < 0 || ::fstat(m_descriptor, &status) != 0 || !S_ISREG(status.st_mode))
        throw Error("the file can't be opened");
    m_length = static_cast<uint64_t>(status.st_size);

    const std::string header = ReadBytes(0, HeaderLength);
    if (!header.starts_with(Signature)) throw Error("this is no asset bundle, or one of another version");
    ByteReader lengths(std::string_view(header).substr(Signature.size()));
    const uint32_t indexLength = lengths.ReadUInt32();
    const uint32_t indexChecksum = lengths.ReadUInt32();
    const std::string index = ReadBytes(HeaderLength, indexLength);
    // Entries are parsed only once the checksum fits. The places they point to are compared with
    // the file's length when their bytes are read.
    if (Checksum(index) != indexChecksum) throw Error("the index is damaged, from byte 16 on");

    ByteReader reader(index);
    const size_t count = reader.ReadCount(ShortestEntry);
    m_paths.reserve(count);
    m_entries.reserve(count);
    for (size_t place = 0; place < count; ++place) {
        m_paths.push_back(reader.ReadText());
        Entry entry;
        entry.start = reader.ReadUInt64();
        entry.storedLength = reader.ReadUInt32();
        entry.fullLength = reader.ReadUInt32();
        entry.checksum = reader.ReadUInt32();
        entry.packing = reader.ReadUInt8();
        m_entries.push_back(entry);
    }
}

void BundleFile::CheckEntries() const {
    std::array<char, 64 * 1024> piece;
    for (const Entry& entry : m_entries) {
        RequireBytes(entry.start, entry.storedLength);
        uint32_t checksum = 0;
        for (size_t done = 0; done < entry.storedLength;) {
            const size_t length = std::min(piece.size(), entry.storedLength - done);
            ReadInto(piece.data(), entry.start + done, length);
            // Handing on the checksum so far gives that of the whole entry, though only 64 KiB are
            // in memory at a time.
            checksum = Checksum({piece.data(), length}, checksum);
            done += length;
        }
        if (checksum != entry.checksum) throw Error("damaged at byte " + std::to_string(entry.start));
    }
}

void BundleFile::RequireBytes(uint64_t start, size_t length) const {
    // Subtracting avoids the sum of start and length, which could wrap around. In a file of 100
    // bytes, reading 20 from byte 90 on fails, as 20 is more than the 10 left.
    if (start > m_length || length > m_length - start)
        throw Error("the file ends at byte " + std::to_string(m_length) + ", " + std::to_string(length) +
                    " bytes are to be read from byte " + std::to_string(start) + " on");
}

std::string BundleFile::ReadBytes(uint64_t start, size_t length) const {
    RequireBytes(start, length);
    std::string bytes(length, '\0');
    ReadInto(bytes.data(), start, length);
    return bytes;
}

void BundleFile::ReadInto(char* bytes, uint64_t start, size_t length) const {
    for (size_t done = 0; done < length;) {
        // pread may give fewer bytes than asked for, so the loop goes on behind them; 0 means that
        // the file ended early. It doesn't move the descriptor's file position, so reads don't
        // disturb each other.
        const ssize_t got = ::pread(m_descriptor, bytes + done, length - done, static_cast<off_t>(start + done));
        if (got < 0 && errno == EINTR) continue;
        if (got <= 0) throw Error("the file can't be read from byte " + std::to_string(start + done) + " on");
        done += static_cast<size_t>(got);
    }
}

FileResult<std::string> BundleFile::Read(size_t file) const {
    const Entry& entry = m_entries[file];
    const auto damaged = [&] {
        return FileError{FileErrorCode::Other, "damaged at byte " + std::to_string(entry.start)};
    };
    try {
        std::string stored = ReadBytes(entry.start, entry.storedLength);
        if (Checksum(stored) != entry.checksum) return damaged();
        if (entry.packing == AsItIs) return stored;

        size_t fullLength = 0;
        // For 100 stored bytes a full length of 6463 passes, as 6463 / 64 is 100, and 6464 fails.
        // RawUncompress writes as many bytes as the packed data states, so that length must equal
        // the index's before the buffer is made.
        if (entry.packing != Snappy || entry.fullLength / LargestGrowth > entry.storedLength ||
            !snappy::GetUncompressedLength(stored.data(), stored.size(), &fullLength) || fullLength != entry.fullLength)
            return damaged();
        std::string bytes(fullLength, '\0');
        if (!snappy::RawUncompress(stored.data(), stored.size(), bytes.data())) return damaged();
        return bytes;
    } catch (const std::exception& error) { // also of a length that there is no memory for
        return FileError{FileErrorCode::Other, error.what()};
    }
}

FileResult<> WriteBundleFile(const std::string& file, const std::vector<BundledFile>& files) {
    struct Stored {
        std::string bytes;
        Packing packing;
    };
    std::vector<Stored> stored;
    // The index holds the files' starts, which depend on its own length, so that is added up
    // first. One path whose text takes 10 bytes makes 4 + 10 + 21 = 35, and its file starts at 16
    // + 35 = 51.
    size_t indexLength = sizeof(int32_t);
    for (const BundledFile& each : files) {
        std::string packed;
        snappy::Compress(each.bytes.data(), each.bytes.size(), &packed);
        // Pictures and sounds are packed already; unpacking them again would cost time for nothing.
        const bool isWorthIt = packed.size() < each.bytes.size() - each.bytes.size() / 10;
        // Of 1000 bytes more than a tenth must be saved: 899 packed bytes are worth it, 900
        // aren't. An empty file stays as it is, since no size is below 0.
        stored.push_back(isWorthIt ? Stored{std::move(packed), Snappy} : Stored{each.bytes, AsItIs});
        ByteWriter path;
        path.WriteText(each.path);
        indexLength += path.bytes().size() + ShortestEntry - 1;
    }

    ByteWriter index;
    index.WriteInt32(static_cast<int32_t>(files.size()));
    uint64_t start = HeaderLength + indexLength;
    for (size_t place = 0; place < files.size(); ++place) {
        // Order and widths must match what ReadIndex reads. `start` grows by the stored length,
        // not the full one.
        index.WriteText(files[place].path);
        index.WriteUInt64(start);
        index.WriteUInt32(static_cast<uint32_t>(stored[place].bytes.size()));
        index.WriteUInt32(static_cast<uint32_t>(files[place].bytes.size()));
        index.WriteUInt32(Checksum(stored[place].bytes));
        index.WriteUInt8(stored[place].packing);
        start += stored[place].bytes.size();
    }

    const std::string_view indexBytes(reinterpret_cast<const char*>(index.bytes().data()), index.bytes().size());
    ByteWriter bundle;
    bundle.WriteBytes(AsBytes(Signature));
    bundle.WriteUInt32(static_cast<uint32_t>(indexBytes.size()));
    bundle.WriteUInt32(Checksum(indexBytes));
    bundle.WriteBytes(index.bytes());
    for (const Stored& each : stored)
        bundle.WriteBytes(AsBytes(each.bytes));
    return Files::Write(file, {reinterpret_cast<const char*>(bundle.bytes().data()), bundle.bytes().size()});
}

} // namespace engine
