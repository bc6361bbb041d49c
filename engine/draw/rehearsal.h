#pragma once
#include <string>

#include "engine/draw/renderer.h"

// Draws an unseen speck with one shader after the other, one in each frame. At its first use the driver builds a shader,
// which may take a tenth of a second: nobody waits for that behind the start screen, and everybody would in a battle.
class Rehearsal : public Renderer {
public:
    std::vector<std::string> shaders;

protected:
    const Mesh& Shape() override;

private:
    Mesh speck;
};
