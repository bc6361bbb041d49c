#pragma once
#include "engine/draw/renderer.h"

// Draws an unseen speck with one material after the other, one in each frame, for every camera that sees it. At its
// first use the driver builds what it needs, which may take a tenth of a second: nobody waits for that behind the start
// screen, and everybody in a battle.
class Rehearsal : public Renderer {
public:
    std::vector<std::shared_ptr<Material>> materials;  // from the last to the first

protected:
    const Mesh& Shape() override;

private:
    Mesh speck;
    long frame = -1;
};
