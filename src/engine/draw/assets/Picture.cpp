/*
 * Turns PNG and JPEG bytes into RGBA pixels and back, through libpng's simplified API and libjpeg.
 * Rows are stored from the bottom up, while both formats run from the top down, so reading and
 * writing turn them over. Reading checks the size in the header before it makes room for pixels,
 * and reports failure by an empty result with a reason; writing throws an Error. Errors inside
 * libjpeg come back by longjmp, which the helpers turn into a plain false.
 */
#include "engine/draw/assets/Picture.h"
#include "engine/base/Error.h"

#include <csetjmp>
#include <cstdio>

#include <jerror.h>
#include <jpeglib.h>
#include <png.h>

namespace engine {

namespace {

constexpr int PixelBytes = 4;

bool IsTooLarge(uint32_t width, uint32_t height, int largestSide, std::string& reason) {
    const auto limit = static_cast<uint32_t>(largestSide);
    if (width <= limit && height <= limit) return false;
    reason = "it has " + std::to_string(width) + " by " + std::to_string(height) + " pixels, and " +
             std::to_string(limit) + " is the longest side";
    return true;
}

std::optional<Picture> ReadPng(std::string_view bytes, int largestSide, std::string& reason) {
    png_image image{};
    image.version = PNG_IMAGE_VERSION;
    const auto fail = [&] {
        reason = image.message;
        png_image_free(&image);
        return std::nullopt;
    };
    if (!png_image_begin_read_from_memory(&image, bytes.data(), bytes.size())) return fail();
    if (IsTooLarge(image.width, image.height, largestSide, reason)) {
        png_image_free(&image);
        return std::nullopt;
    }
    // Set after the header is read, which fills in the file's own format; libpng then converts to
    // 8-bit RGBA while it decodes.
    image.format = PNG_FORMAT_RGBA;
    Picture picture(static_cast<int>(image.width), static_cast<int>(image.height));
    // A negative step between rows makes libpng put the top row last in the buffer: -12 bytes for
    // a picture 3 pixels wide.
    const int fromLastRowUp = -picture.Width() * PixelBytes;
    if (!png_image_finish_read(&image, nullptr, picture.Pixels().data(), fromLastRowUp, nullptr)) return fail();
    return picture;
}

/// libjpeg reports errors by a call that must not return.
struct JpegErrors {
    // Must stay the first member: LeaveJpeg gets a pointer to the manager and casts it to the
    // whole struct.
    jpeg_error_mgr manager;
    std::jmp_buf jump;
    char message[JMSG_LENGTH_MAX];
};

void LeaveJpeg(j_common_ptr info) {
    auto* errors = reinterpret_cast<JpegErrors*>(info->err);
    errors->manager.format_message(info, errors->message);
    std::longjmp(errors->jump, 1);
}

/// A file that was cut short would otherwise be filled up with grey.
void HearJpegWarning(j_common_ptr info, int level) {
    // Negative levels are warnings, the others trace messages. Warnings of another kind are
    // dropped, so a file with lesser damage is still read.
    if (level < 0 && info->err->msg_code == JWRN_JPEG_EOF) LeaveJpeg(info);
}

jpeg_error_mgr* PrepareErrors(JpegErrors& errors) {
    jpeg_std_error(&errors.manager);
    errors.manager.error_exit = LeaveJpeg;
    errors.manager.emit_message = HearJpegWarning;
    return &errors.manager;
}

// Between setjmp and longjmp lies nothing that has a destructor: the picture belongs to the caller.

bool ReadJpegInto(std::string_view bytes, int largestSide, Picture& picture, std::string& reason) {
    jpeg_decompress_struct info{};
    JpegErrors errors{};
    info.err = PrepareErrors(errors);
    // Returns 0 at first; LeaveJpeg makes it return again with 1, so a failure in the libjpeg
    // calls below ends up here.
    if (setjmp(errors.jump)) {
        reason = errors.message;
        jpeg_destroy_decompress(&info);
        return false;
    }
    jpeg_create_decompress(&info);
    jpeg_mem_src(&info, reinterpret_cast<const unsigned char*>(bytes.data()), bytes.size());
    jpeg_read_header(&info, TRUE);
    if (IsTooLarge(info.image_width, info.image_height, largestSide, reason)) {
        jpeg_destroy_decompress(&info);
        return false;
    }
    // Must stand between reading the header, which chooses a default, and the start. JPEG has no
    // alpha, so libjpeg-turbo fills it with 255.
    info.out_color_space = JCS_EXT_RGBA;
    jpeg_start_decompress(&info);
    picture = Picture(static_cast<int>(info.output_width), static_cast<int>(info.output_height));
    while (info.output_scanline < info.output_height) {
        const size_t row = info.output_height - 1 - info.output_scanline;
        auto* target = reinterpret_cast<JSAMPROW>(picture.Pixels().data() + row * info.output_width);
        jpeg_read_scanlines(&info, &target, 1);
    }
    jpeg_finish_decompress(&info);
    jpeg_destroy_decompress(&info);
    return true;
}

bool WriteJpeg(const Picture& picture, int quality, unsigned char*& bytes, unsigned long& size) {
    jpeg_compress_struct info{};
    JpegErrors errors{};
    info.err = PrepareErrors(errors);
    if (setjmp(errors.jump)) {
        jpeg_destroy_compress(&info);
        return false;
    }
    jpeg_create_compress(&info);
    jpeg_mem_dest(&info, &bytes, &size);
    info.image_width = static_cast<JDIMENSION>(picture.Width());
    info.image_height = static_cast<JDIMENSION>(picture.Height());
    info.input_components = PixelBytes;
    info.in_color_space = JCS_EXT_RGBA;
    // Needs the input colour space and resets the rest, so quality and sampling come after it.
    jpeg_set_defaults(&info);
    jpeg_set_quality(&info, quality, TRUE);
    constexpr int FineColors = 90; // from this quality on colours are kept for each pixel, as text needs it
    // By default brightness is sampled 2 by 2 for one sample of colour, so four pixels share it.
    // Quality 89 keeps that; 90 makes the factors equal.
    if (quality >= FineColors) info.comp_info[0].h_samp_factor = info.comp_info[0].v_samp_factor = 1;
    jpeg_start_compress(&info, TRUE);
    while (info.next_scanline < info.image_height) {
        const size_t row = info.image_height - 1 - info.next_scanline;
        auto* source =
            reinterpret_cast<JSAMPROW>(const_cast<Color32*>(picture.Pixels().data()) + row * info.image_width);
        jpeg_write_scanlines(&info, &source, 1);
    }
    jpeg_finish_compress(&info);
    jpeg_destroy_compress(&info);
    return true;
}

} // namespace

Picture::Picture(int width, int height, Color32 fill) : m_width(width), m_height(height) {
    // Comes before the casts, which would turn -1 into a huge count. The product is taken as
    // size_t, since 50000 by 50000 is 2,500,000,000, too much for a 32-bit int.
    if (width < 0 || height < 0) throw Error("a picture can't have a negative side");
    m_pixels.assign(static_cast<size_t>(width) * static_cast<size_t>(height), fill);
}

std::optional<Picture> Picture::FromBytes(std::string_view bytes, int largestSide, std::string* reason) {
    std::string unasked;
    std::string& why = reason ? *reason : unasked;
    if (bytes.starts_with("\x89PNG")) return ReadPng(bytes, largestSide, why);
    if (bytes.starts_with("\xFF\xD8")) {
        Picture picture;
        // A failed read may leave the picture partly filled, so it is dropped here and only the
        // reason gets out.
        if (ReadJpegInto(bytes, largestSide, picture, why)) return picture;
        return std::nullopt;
    }
    why = "it is neither PNG nor JPEG";
    return std::nullopt;
}

std::optional<Picture::Size> Picture::SizeOfPng(std::string_view bytes) {
    constexpr size_t WidthStart = 16;
    constexpr size_t HeightStart = 20;
    // Eight bytes of signature and eight for the first chunk's length and type put the width at 16
    // and the height at 20, so 24 bytes are enough and no pixels are decoded.
    if (!bytes.starts_with("\x89PNG") || bytes.size() < HeightStart + 4) return std::nullopt;
    const auto side = [&](size_t start) {
        return static_cast<int>(png_get_uint_32(reinterpret_cast<png_const_bytep>(bytes.data() + start)));
    };
    return Size{side(WidthStart), side(HeightStart)};
}

// Rows count from the bottom: in a picture 10 wide, 3, 2 is at 2 * 10 + 3 = 23. Without the check
// on x, 10, 2 would land in the next row at 30.
size_t Picture::Place(int x, int y) const {
    if (x < 0 || y < 0 || x >= m_width || y >= m_height)
        throw Error("a picture of " + std::to_string(m_width) + " by " + std::to_string(m_height) + " has no pixel " +
                    std::to_string(x) + ", " + std::to_string(y));
    return static_cast<size_t>(y) * static_cast<size_t>(m_width) + static_cast<size_t>(x);
}

std::string Picture::ToPng() const {
    if (IsEmpty()) throw Error("an empty picture can't become a file");
    png_image image{};
    image.version = PNG_IMAGE_VERSION;
    image.width = static_cast<png_uint_32>(m_width);
    image.height = static_cast<png_uint_32>(m_height);
    image.format = PNG_FORMAT_RGBA;
    const int fromLastRowUp = -m_width * PixelBytes;
    // Room for the largest PNG that this image can give, so that one call is enough; size comes
    // back as the length used.
    std::string bytes(PNG_IMAGE_PNG_SIZE_MAX(image), '\0');
    png_alloc_size_t size = bytes.size();
    if (!png_image_write_to_memory(&image, bytes.data(), &size, 0, m_pixels.data(), fromLastRowUp, nullptr))
        throw Error(std::string("a picture can't be written as PNG: ") + image.message);
    bytes.resize(size);
    return bytes;
}

std::string Picture::ToJpeg(int quality) const {
    if (IsEmpty()) throw Error("an empty picture can't become a file");
    unsigned char* bytes = nullptr;
    unsigned long size = 0;
    const bool written = WriteJpeg(*this, quality, bytes, size);
    // Copies the bytes, or nothing after a failure, when size may not hold a real length. The
    // throw waits until the buffer is freed.
    std::string result(reinterpret_cast<const char*>(bytes), written ? size : 0);
    std::free(bytes);
    if (!written) throw Error("a picture can't be written as JPEG");
    return result;
}

} // namespace engine
