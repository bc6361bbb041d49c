#pragma once
#include "engine/object/task.h"
#include "player/catalogue/unit_data.h"

// Films what the preview of a unit plays, and gives the film to the online service. Players see it from then on.
class PreviewFilmer : public Component {
public:
    // One after the other, while the game goes on.
    Task<> FilmAll();
    // Until the unit has shown all it does once. Gives whether the service has taken the film.
    Task<bool> Film(Ref<UnitData> unit);

private:
    bool isBusy = false;
};
