#pragma once

#include <vector>

#include "engine/draw/draw_target.h"

// Draws into memory: for pictures without a window, and for windows without a graphics chip.
class MemoryTarget : public DrawTarget {
public:
    MemoryTarget(int width, int height);

    void Clear(Color color) override;
    void Draw(const Piece& piece) override;
    void BeginLayer(const Box& area, float resolution, Color color) override;
    void EndLayer(Color tint, Piece::Mode mode) override;
    Pixels Read() override;

    bool CanLimit() const override { return true; }
    void Limit(const Squares& squares) override { limit = squares; }
    void Resize(int width, int height) override;

protected:
    const Raster& Current() const { return layers.front().raster; }
    Squares limit = Squares::All();

private:
    struct Layer {
        Raster raster;
        Vec2 origin;           // of its pixels on the screen
        float resolution = 1;
        std::size_t largest = 0;  // that it had to be lately, in pixels
    };

    void ForgetLargeLayers();
    struct Placed;
    void DrawRows(const Placed& placed, int top, int bottom, int left, int right);

    std::vector<Layer> layers;  // those behind `depth` are kept for the next frame
    std::size_t depth = 1;
    int pictures = 0;
};
