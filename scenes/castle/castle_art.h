#pragma once

class CastleBuildElements;
class CastleBuildingBlocks;

// Fills the catalogues of what castles are built from. Every level has its own material, from planks to crystal.
void AddCastleArt(CastleBuildElements& elements);
void AddCastleArt(CastleBuildingBlocks& blocks);
