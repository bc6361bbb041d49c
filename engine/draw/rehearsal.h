#pragma once
#include "engine/draw/backstage.h"
#include "engine/draw/renderer.h"
#include "engine/object/time.h"

// Draws an unseen speck with one material after the other, for every camera that sees it. At its first use the driver
// builds what it needs, which may take a tenth of a second: that happens backstage, and a moment later the driver finds
// it in its cache. With a graphics card the frame waits: some drivers crash where two threads draw at once.
class Rehearsal : public Renderer {
public:
    std::vector<std::shared_ptr<Material>> materials;  // from the last to the first

    // Whether nothing is left of those that are drawn at all.
    static bool AreOver();

    void OnFrame() override;

protected:
    const Mesh& Shape() override;

private:
    bool IsDrawn() const { return drawn >= 0 && Time::Frame() - drawn <= 1; }
    // Between two frames: one that is about to be drawn would have to wait for its turn.
    static void BuildNextOnes();
    void BuildNext();
    void ShowNext();

    std::future<void> building;
    std::vector<std::shared_ptr<Material>> built;  // the last one perhaps only soon
    double ready = 0;                              // when all are
    Mesh speck;
    long drawn = -1;  // in which frame
};
