// The pictures that the build has left, in its own form: whole whenever they are seen.
#include <unistd.h>

#include <array>
#include <sstream>
#include <thread>

#include "engine/data/paths.h"
#include "engine/draw/backstage.h"
#include "engine/draw/packed_picture.h"
#include "engine/draw/picture_sheet.h"
#include "tests/engine/draw/drawing.h"

namespace {

Image Gradient(int width, int height) {
    Image image(width, height);
    for (int y = 0; y < height; ++y)
        for (int x = 0; x < width; ++x) image.At(x, y) = {uint8_t(x), uint8_t(y), uint8_t(x * y), 255};
    return image;
}

TEST(PackedPicture, ComesBackInStripsOfEachSize) {
    const Image image = Gradient(700, 900);
    std::istringstream file(PackedPicture::Pack(image));
    PackedPicture packed(file, 700, 900);
    std::vector<Image> sizes(size_t(packed.NextSize() + 1));
    while (packed.NextSize() >= 0) {
        const PackedPicture::Strip& strip = packed.Next();
        Image& whole = sizes.at(size_t(strip.size));
        ASSERT_EQ(strip.top, whole.height);
        whole.height += strip.image.height;
        whole.pixels.insert(whole.pixels.end(), strip.image.pixels.begin(), strip.image.pixels.end());
    }
    EXPECT_EQ(int(sizes.size()), PackedPicture::Sizes + PackedPicture::Blurring);
    Image wanted = image;
    for (const Image& size : sizes) {
        EXPECT_EQ(size.pixels, wanted.pixels) << wanted.width;
        wanted = wanted.Halved();
    }
}

TEST(PackedPicture, TellsThatItIsBroken) {
    const std::string packed = PackedPicture::Pack(Gradient(50, 50));
    for (const std::string& broken :
         {std::string(), packed.substr(0, 3), packed.substr(0, 40), "\xFF\xFF\xFF\x7F" + packed}) {
        std::istringstream file(broken);
        EXPECT_THROW(PackedPicture(file, 50, 50).Next(), std::runtime_error) << broken.size();
    }
}

// A picture as the build leaves it.
class PictureFile {
public:
    explicit PictureFile(const Image& image) : width(image.width), height(image.height) {
        WriteFile(path, PackedPicture::Pack(image));
    }
    ~PictureFile() { std::filesystem::remove(path); }
    std::shared_ptr<PictureSheet> Sheet() const { return std::make_shared<PictureSheet>(path, width, height); }

private:
    const std::filesystem::path path = std::filesystem::temp_directory_path() / ("sheet" + std::to_string(getpid()));
    const int width, height;
};

// What comes into sight is there at once, also after it was let go, and while it is on its way.
TEST_F(Pictures, ASheetIsWholeWheneverItIsSeen) {
    Image image(64, 2000, Color::White());
    for (int y = 1900; y < 2000; ++y)
        for (int x = 0; x < 64; ++x) image.At(x, y) = {255, 0, 0, 255};
    const PictureFile file(image);
    const auto sheet = file.Sheet();
    auto end = std::make_shared<Sprite>(*Sprite::Of(sheet, 10));
    end->uv = {0, 1, 1, -0.04f};
    AddSquare(Color::White(), {}, 1)->SetSprite(end);
    const size_t before = Texture::Memory();
    for (bool isPrepared : {false, true, true}) {
        EXPECT_EQ(Texture::Memory(), before);
        if (isPrepared) sheet->Prepare();
        EXPECT_EQ(Seen(Take(), {0, 0}), Color32(255, 0, 0)) << isPrepared;
        EXPECT_EQ(Texture::Memory(), before + sheet->Bytes());
        sheet->LetGo();
    }
}

// Frames of the running game don't wait for it. What is drawn anew only when it changes, is so when it has become
// sharp.
TEST_F(Pictures, ASheetIsBlurredInPassingUntilItHasCome) {
    Image board(16, 16);
    for (int y = 0; y < 16; ++y)
        for (int x = 0; x < 16; ++x) board.At(x, y) = (x + y) % 2 ? Color32(255, 255, 255) : Color32(0, 0, 0);
    const PictureFile file(board);
    const auto sheet = file.Sheet();
    AddSquare(Color::White(), {}, 1)->SetSprite(Sprite::Of(sheet, 4));
    camera->target = std::make_shared<Texture>(400, 200, Texture::Format::Bytes);
    camera->isPatient = true;
    auto fieldSeen = [&] {
        const PictureSheet::InPassing inPassing(true);
        Camera::DrawAll();
        return int(Seen(camera->target->Capture(), {0.125f, 0.125f}).r);
    };

    std::promise<void> ways;
    const std::shared_future<void> free = ways.get_future().share();
    for (int thread = 0; thread < 2; ++thread) Backstage::Do([free] { free.wait(); });
    EXPECT_NEAR(fieldSeen(), 128, 2);
    EXPECT_TRUE(sheet->IsMissed());
    sheet->Prepare();
    EXPECT_NEAR(fieldSeen(), 128, 2);
    EXPECT_FALSE(sheet->IsMissed());
    ways.set_value();
    while (Backstage::Waiting() > 0) std::this_thread::yield();
    EXPECT_EQ(fieldSeen() % 255, 0);
}

// The driver that draws with the main processor crashes without their turns, and the sooner the more pictures a frame
// holds.
TEST_F(Pictures, SheetsLoadBesideFramesThatAreFullOfPictures) {
    for (int i = 0; i < 1000; ++i)
        AddSquare(Color::White(), {}, 1)->SetSprite(Sprite::Of(std::make_shared<Texture>(Image(4, 4)), 4));
    const PictureFile file(Gradient(300, 300));
    std::array<std::shared_ptr<PictureSheet>, 16> sheets;
    for (auto& sheet : sheets) sheet = file.Sheet();
    for (int frame = 0; frame < 200; ++frame) {
        for (const auto& sheet : sheets) {
            sheet->LetGo();
            EXPECT_TRUE(sheet->Prepare());
        }
        Camera::DrawAll();
        Gpu::Present();
    }
}

}  // namespace
