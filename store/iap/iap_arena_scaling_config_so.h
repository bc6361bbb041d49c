#pragma once

namespace Ravelok {

// How much more the shop's packs hold in later arenas.
struct IAPArenaScalingConfigSO {};

}  // namespace Ravelok
