#include "devtools/curve_tweaker_don_use.h"

#include "engine/ui/label.h"

const std::array<CurvePanel::Number, 9> CurvePanel::numbers{{{"Height", &CurveTweaker::amplitude},
                                                             {"Between points", &CurveTweaker::pointSpacing},
                                                             {"Length", &CurveTweaker::totalLength},
                                                             {"Stretched to", &CurveTweaker::targetLength},
                                                             {"Roundness", &CurveTweaker::tangentScale},
                                                             {"Depth", &CurveTweaker::groundDepth},
                                                             {"From the start", &CurveTweaker::minDistanceFromStart},
                                                             {"Castles at least", &CurveTweaker::minCastleDistance},
                                                             {"Castles at most", &CurveTweaker::maxCastleDistance}}};

void CurvePanel::OnStarted() {
    for (size_t i = 0; i < numbers.size(); ++i) fields[i]->SetText(Format("{0:0.###}", (*curve).*numbers[i].value));
    ChoosePlaces();
}

// A length or a distance between points of 0 would give no ground at all.
void CurvePanel::ReadNumbers() {
    for (size_t i = 0; i < numbers.size(); ++i) {
        float& value = (*curve).*numbers[i].value;
        const auto written = WrittenNumber<float>(fields[i]);
        if (written && *written > 0) value = *written;
        fields[i]->SetText(Format("{0:0.###}", value));
    }
    // However small its pieces are, the line stays a line that can be drawn.
    curve->pointSpacing = std::max(curve->pointSpacing, curve->totalLength / 1000);
}

void CurvePanel::Build() {
    ReadNumbers();
    curve->BuildSpline();
    ChoosePlaces();
}

void CurvePanel::Stretch() {
    ReadNumbers();
    curve->StretchSpline();
    ChoosePlaces();
}

void CurvePanel::Smooth() {
    ReadNumbers();
    curve->RefreshTerrain();
}

void CurvePanel::ChoosePlaces() {
    curve->GenerateTerrain();
    const bool areThere = !curve->castleSpawnPositions.empty();
    distance->SetText(areThere ? Format("{0:0.#} between the castles", curve->castlesDistance) : "No room for castles");
}
