#include "scenes/kit/helper_row.h"

void FillHelperRow(Ui row, const HelperRowLook& look, HelperRow parts) {
    const auto words = [&](Ui parent) { return parent.Box("Words").Hang(1, 0.5f).At(-3, 0).Size(look.words, 120); };

    auto here = row.Box("Here").Fill();
    auto frame = here.Panel("Portrait", Look::Common).Hang(0, 0.5f).At(look.inset, 4);
    frame.Size(look.face, look.face).Untouchable();
    parts.plate = frame;
    parts.face = frame.Picture(look.picture).Fill(6, 8, 6, 4).Untouchable();
    auto beside = words(here);
    parts.level = beside.Text("", look.letters).At(0, 30).Size(look.words - 16, 50).Shrink(16);
    parts.info = beside.Picture("icons/info").At(0, -28).Size(54, 54).Untouchable().Object();
    parts.here = here.Object();

    auto away = row.Box("Away").Fill();
    auto shadow = away.Picture(look.picture).Hang(0, 0.5f).At(look.inset, 4).Size(look.face - 5, look.face - 5);
    parts.shadow = shadow.Untouchable().Colour(Color(0.16f, 0.14f, 0.3f, 0.85f));
    parts.away = away.Object();
    auto where = words(row);
    where.Picture("icons/lock").At(0, 26).Size(look.letters + 24, look.letters + 24).Untouchable();
    parts.arena = where.Text("", look.letters * 0.85f).At(-10, -31).Size(look.words + 20, 44).Shrink(13);
    parts.lock = where.Object();
}
