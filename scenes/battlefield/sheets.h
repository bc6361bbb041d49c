#pragma once

// The order in which the battlefield is drawn, from the back to the front. Castles and units stand on 0.
namespace Sheets {

enum Sheet {
    Background = -20,
    Scenery = -15,
    CraterWalls = -9,
    Craters = -8,
    Props = -6,
    Earth = -5,
    Grass = -4,
    Castles = 0,
    Water = 3
};

}  // namespace Sheets
