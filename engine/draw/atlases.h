#pragma once

// The large pictures into which the build packs all small ones.
namespace Atlases {

// Reads them beside the running game, before anybody asks for them: a whole scene full of
// pictures would keep the player waiting otherwise.
void ReadAhead();

}  // namespace Atlases
