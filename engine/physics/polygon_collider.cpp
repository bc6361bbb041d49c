/*
 * Splits outlines into convex pieces for the solver and keeps the outlines themselves for whoever
 * asks; readers first let the source, if there is one, bring them up to date.
 */
#include "engine/physics/polygon_collider.h"

#include <algorithm>

void PolygonCollider::SetOutlines(std::vector<Outline> newOutlines, size_t part) {
    std::vector<Convex> pieces;
    for (const Outline& outline : newOutlines)
        for (Convex& piece : ConvexPieces(outline)) pieces.push_back(std::move(piece));
    if (part >= outlines.size()) outlines.resize(part + 1);
    outlines[part] = std::move(newOutlines);
    SetPart(part, std::move(pieces));
}

// The emptied parts stay in the list, so their numbers remain valid.
void PolygonCollider::Clear() {
    for (size_t part = 0; part < outlines.size(); ++part) SetOutlines({}, part);
}

void PolygonCollider::RefreshParts() const {
    if (source) source->RefreshOutlines();
}

const std::vector<std::vector<PolygonCollider::Outline>>& PolygonCollider::Outlines() const {
    RefreshParts();
    return outlines;
}

bool PolygonCollider::IsEmpty() const {
    RefreshParts();
    return std::all_of(outlines.begin(), outlines.end(), [](auto& part) { return part.empty(); });
}
