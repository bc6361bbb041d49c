/*
 * Draws a red wall offscreen and reads pixels back, to see that cuts, heals and broken-off pieces
 * reach the screen. The first test changes the wall between frames, the second from inside a frame
 * through the Blow component. A piece is a copy of the wall with its components, so it brings its
 * own renderer. Each test resets the world while the GPU still runs, and stops the GPU last.
 */
#include "engine/destructible/destructible_renderer.h"

#include <gtest/gtest.h>

#include "engine/draw/camera.h"
#include "engine/draw/gpu.h"
#include "engine/object/frame.h"

namespace {

TEST(DestructibleRenderer, ShowsCutsHealsAndPieces) {
    Gpu::Start(Gpu::Mode::Offscreen, {1280, 800});
    auto camera = SceneObject::Create("camera")->Add<Camera>();
    camera->size = 5;
    camera->background = Color::Hex(0x0000FF);
    auto wall = SceneObject::Create("wall")->Add<DestructibleSprite>();
    wall->Object()->Add<DestructibleRenderer>()->soot = 0;
    wall->SetPicture(std::make_shared<Image>(333, 160, Color32{255, 0, 0}), {-8, -4, 16, 8}, 2);
    auto block = std::make_shared<Image>(8, 8, Color32{255, 255, 255});

    // Each call also moves the world on by 0.02 seconds and draws anew, so it sees what was
    // pressed just before. WorldToScreen counts y from the bottom, the captured image from the
    // top, hence the flip.
    auto looksSolidAt = [&](Vec2 place) {
        Frame::Run(0.02);
        camera->Draw();
        Vec2 pixel = camera->WorldToScreen(place);
        return Gpu::Capture().At(int(pixel.x), int(Gpu::Size().y) - 1 - int(pixel.y)) == Color32(255, 0, 0);
    };
    EXPECT_TRUE(looksSolidAt({-5, 2}));
    wall->Press(block, {-5, 2}, {2, 2});
    EXPECT_FALSE(looksSolidAt({-5, 2}));
    // The cut reaches from -6 to -4 and from 1 to 3, so this point is 0.2 inside its corner. The
    // point at y 3.4 lies 0.4 above it and must stay red.
    EXPECT_FALSE(looksSolidAt({-5.8f, 2.8f}));
    EXPECT_TRUE(looksSolidAt({-5, -2}));
    EXPECT_TRUE(looksSolidAt({-5.8f, 3.4f}));
    wall->Press(block, {-5, 2}, {2, 2}, 0, Stamp::Mode::Heal);
    EXPECT_TRUE(looksSolidAt({-5, 2}));

    wall->Press(block, {4, 0}, {1, 20});  // the right end becomes a piece
    EXPECT_TRUE(looksSolidAt({6, 0}));
    Ref<DestructibleSprite> piece = SceneObject::FindAll<DestructibleSprite>().back();
    // The newest sprite comes last in the list. Had nothing broken off, this would be the wall
    // itself, and moving it would prove nothing.
    ASSERT_NE(piece, wall);
    // The view ends at y = 5, so this takes the piece off the screen. If {6, 0} turns blue, it was
    // the piece and not the wall that showed there.
    piece->Place().SetPosition({0, 50});
    EXPECT_FALSE(looksSolidAt({6, 0}));
    EXPECT_TRUE(looksSolidAt({2, 0}));
    Frame::Reset();
    Gpu::Stop();
}

// Shots strike in the middle of a frame.
class Blow : public Component {
public:
    Ref<DestructibleSprite> wall;
    void OnFrame() override {
        auto block = std::make_shared<Image>(8, 8, Color32{255, 255, 255});
        wall->Press(block, {4, 0}, {1, 20});  // the right end becomes a piece
    }
};

TEST(DestructibleRenderer, ShowsAPieceInTheFrameInWhichItBreaksOff) {
    Gpu::Start(Gpu::Mode::Offscreen, {1280, 800});
    auto camera = SceneObject::Create("camera")->Add<Camera>();
    camera->size = 5;
    auto wall = SceneObject::Create("wall")->Add<DestructibleSprite>();
    wall->Object()->Add<DestructibleRenderer>();
    wall->SetPicture(std::make_shared<Image>(333, 160, Color32{255, 0, 0}), {-8, -4, 16, 8}, 2);
    SceneObject::Create("shot")->Add<Blow>()->wall = wall;
    // Just one frame, with no second one before Draw: the piece is born while this frame is under
    // way and must still be visible in it.
    Frame::Run(0.02);
    camera->Draw();
    EXPECT_EQ(SceneObject::FindAll<DestructibleSprite>().size(), 2u);
    const Vec2 pixel = camera->WorldToScreen({6, 0});
    EXPECT_EQ(Gpu::Capture().At(int(pixel.x), int(pixel.y)), Color32(255, 0, 0));
    Frame::Reset();
    Gpu::Stop();
}

}  // namespace
