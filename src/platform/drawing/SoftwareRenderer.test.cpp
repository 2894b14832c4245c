#include "platform/drawing/SoftwareRenderer.h"

#include <gtest/gtest.h>

#include <random>

namespace bingo {

class SoftwareRendererTest : public testing::Test {
  protected:
    void DrawTriangles(std::vector<Vector2> corners, Colour colour) {
        std::vector<SDL_Vertex> vertices;
        for (const Vector2 corner : corners)
            vertices.push_back(
                {{corner.X, corner.Y},
                 {Uint8(colour.Red), Uint8(colour.Green), Uint8(colour.Blue), Uint8(colour.Alpha)},
                 {}});
        Screen.DrawMesh(nullptr, vertices);
    }
    SoftwareRenderer Screen{64, 64};
};

TEST_F(SoftwareRendererTest, BlendsEveryAlpha) {
    for (int alpha = 0; alpha <= 255; ++alpha) {
        Screen.Begin(Colour::Rgb(0x2040F0));
        Screen.Draw(nullptr, {0, 0, 64, 64}, {}, {250, 130, 10, alpha});
        const auto expected = [&](int front, int back) {
            return (front * alpha + back * (255 - alpha)) / 255.0;
        };
        const std::uint32_t pixel = *Screen.Picture().At(7, 7);
        EXPECT_NEAR(pixel >> 16 & 255, expected(250, 0x20), 1);
        EXPECT_NEAR(pixel >> 8 & 255, expected(130, 0x40), 1);
        EXPECT_NEAR(pixel & 255, expected(10, 0xF0), 1);
        EXPECT_EQ(pixel >> 24, 255u);
    }
}

// Rows are drawn in blocks of eight, and upright pictures by separate code: the result must be the same.
TEST_F(SoftwareRendererTest, CodePathsDrawTheSame) {
    std::minstd_rand random(7);
    Pixels noise(40, 20);
    for (std::uint32_t& pixel : noise.Data)
        pixel = 0x80000000 | (random() & 0x7F7F7F);
    const Piece piece = Piece::Alone(noise);
    const auto draw = [&](int width, const Matrix& place) {
        Screen.Begin(Colour::Rgb(0x2040F0));
        Screen.Draw(piece.Sheet.get(), {2, 2, float(width), 20}, place, {250, 130, 10, 200});
        return Screen.Picture();
    };
    const Pixels whole = draw(39, {});
    for (int width = 1; width < 39; ++width) {
        const Pixels part = draw(width, {});
        for (int x = 0; x < 64; ++x)
            ASSERT_EQ(*part.At(x, 9), *whole.At(x < 2 + width ? x : 0, 9)) << x << " of " << width;
    }
    for (const Vector2 scale : {Vector2{1.5f, 2.5f}, {0.5f, 0.25f}, {-1, -1.5f}}) {
        const Pixels upright = draw(39, {scale.X, 0, 0, scale.Y, {30.3f, 30.3f}});
        EXPECT_TRUE(upright == draw(39, {scale.X, 1e-12f, 0, scale.Y, {30.3f, 30.3f}})) << scale.X;
    }
}

// A pixel drawn twice or not at all would show as a seam between two triangles.
TEST_F(SoftwareRendererTest, AdjacentTrianglesCoverEachPixelOnce) {
    std::minstd_rand random(7);
    std::uniform_real_distribution<float> place(10, 54);
    for (int i = 0; i < 200; ++i) {
        const Vector2 middle{place(random), place(random)};
        const Vector2 corners[] = {{0, 0}, {64, 0}, {64, 64}, {0, 64}, {0, 0}};
        std::vector<Vector2> fan;
        for (int side = 0; side < 4; ++side)
            fan.insert(fan.end(), {middle, corners[side], corners[side + 1]});
        Screen.Begin(Colour::Rgb(0));
        DrawTriangles(fan, {255, 255, 255, 100});
        ASSERT_EQ(std::ranges::count(Screen.Picture().Data, *Screen.Picture().At(0, 0)), 64 * 64);
    }
}

// The sanitizer reports any access outside the pixels.
TEST_F(SoftwareRendererTest, SurvivesExtremeNumbers) {
    Sheet sheet(16, 16);
    std::minstd_rand random(7);
    std::uniform_real_distribution<float> size(-3, 3);
    const float oddities[] = {0, 1e30f, 1e-30f, INFINITY, NAN};
    const auto any = [&] {
        const float value = random() % 20 ? std::pow(10.0f, size(random)) : oddities[random() % 5];
        return random() % 2 ? value : -value;
    };
    for (int i = 0; i < 20000; ++i) {
        Screen.SetClip(
            {int(random() % 80) - 8, int(random() % 80) - 8, int(random() % 80), int(random() % 80)});
        Screen.Draw(&sheet, {1.5f, 1.5f, 17, 17}, {any(), any(), any(), any(), {any(), any()}},
                    {255, 0, 0, 99});
        Screen.Draw(&sheet, {1.5f, 1.5f, 17, 17}, {any(), 0, 0, any(), {any(), any()}}, {});
        DrawTriangles({{any(), any()}, {any(), any()}, {any(), any()}}, Colour());
    }
}

}  // namespace bingo
