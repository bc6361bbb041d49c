// Pictures from the web, whoever made them.
#include "engine/draw/jpeg.h"

#include <gtest/gtest.h>
#include <turbojpeg.h>
#include <unistd.h>

#include "engine/data/paths.h"

namespace {

std::string Photograph(const Image& image) {
    tjhandle writer = tjInitCompress();
    unsigned char* bytes = nullptr;
    unsigned long length = 0;
    tjCompress2(writer, reinterpret_cast<const unsigned char*>(image.pixels.data()), image.width, 0, image.height,
                TJPF_RGBA, &bytes, &length, TJSAMP_444, 95, 0);
    std::string copy(reinterpret_cast<char*>(bytes), length);
    tjFree(bytes);
    tjDestroy(writer);
    return copy;
}

TEST(Photographs, AreReadAsTheyWereTaken) {
    Image image(64, 32, {255, 0, 0, 255});
    for (int x = 0; x < 64; ++x) image.At(x, 31) = {0, 0, 255, 255};
    const std::string bytes = Photograph(image);
    const auto seen = ReadJpeg(bytes);
    ASSERT_TRUE(seen);
    EXPECT_EQ(seen->width, 64);
    EXPECT_EQ(seen->height, 32);
    EXPECT_NEAR(seen->At(5, 5).r, 255, 8);
    EXPECT_NEAR(seen->At(5, 31).b, 255, 40);
    EXPECT_EQ(seen->At(5, 5).a, 255);
    EXPECT_TRUE(ReadJpeg(bytes.substr(0, bytes.size() - 20))) << "a lost end costs no more than itself";
    EXPECT_FALSE(ReadJpeg(bytes.substr(0, 20)));
    EXPECT_FALSE(ReadJpeg(""));
}

// A few bytes are enough to claim a picture that fills the memory.
TEST(Photographs, AreNoneWhenTheyAreTooLargeForAnyScreen) {
    const Image endless(8200, 1, {255, 0, 0, 255});
    EXPECT_FALSE(ReadJpeg(Photograph(endless)));
    const auto file = std::filesystem::temp_directory_path() / ("castles-endless-" + std::to_string(getpid()));
    endless.SavePng(file);
    EXPECT_FALSE(Image::ReadPng(*ReadFile(file)));
    EXPECT_FALSE(Image::LoadPng(file));
    std::filesystem::remove(file);
}

}  // namespace
