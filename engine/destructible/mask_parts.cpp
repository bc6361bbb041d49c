#include "engine/destructible/mask_parts.h"

#include <algorithm>
#include <cmath>
#include <limits>

namespace {

// Numbers that are the same in every build and on every machine.
class Chance {
public:
    explicit Chance(uint32_t seed) : state(seed) {}
    int Below(int end) {
        state += 0x9E3779B97F4A7C15ull;
        uint64_t z = state;
        z = (z ^ (z >> 30)) * 0xBF58476D1CE4E5B9ull;
        z = (z ^ (z >> 27)) * 0x94D049BB133111EBull;
        return int((z ^ (z >> 31)) % uint64_t(end));
    }

private:
    uint64_t state;
};

}  // namespace

MaskParts MaskParts::Islands(const AlphaMask& mask) { return {mask, {}}; }

MaskParts MaskParts::Shards(const AlphaMask& mask, int cells, uint32_t seed) {
    std::vector<int> solid;
    solid.reserve(size_t(mask.SolidCount()));
    for (size_t i = 0; i < mask.Pixels().size(); ++i)
        if (mask.Pixels()[i] >= AlphaMask::SolidFrom) solid.push_back(int(i));

    std::vector<int> centres;
    Chance chance(seed);
    cells = std::min(cells, int(solid.size()));
    for (int i = 0; i < cells; ++i) {  // draws without putting back
        std::swap(solid[size_t(i)], solid[size_t(i + chance.Below(int(solid.size()) - i))]);
        centres.push_back(solid[size_t(i)]);
    }

    std::vector<int> cellOf(mask.Pixels().size(), 0);
    for (int pixel : solid) {
        int nearest = std::numeric_limits<int>::max();
        for (int cell = 0; cell < cells; ++cell) {
            int dx = pixel % mask.Width() - centres[size_t(cell)] % mask.Width();
            int dy = pixel / mask.Width() - centres[size_t(cell)] / mask.Width();
            if (dx * dx + dy * dy < nearest) nearest = dx * dx + dy * dy, cellOf[size_t(pixel)] = cell;
        }
    }
    return {mask, cellOf};
}

MaskParts::MaskParts(const AlphaMask& mask, const std::vector<int>& cellOf) : mask(mask), cellOf(cellOf) {
    std::vector<int> below, row;  // the places of runs
    for (int y = 0; y < mask.Height(); ++y) {
        row.clear();
        FindRuns(y, row);
        JoinRuns(below, row);
        std::swap(below, row);
    }
    NumberParts();
}

// A run is a row of solid pixels of one cell; it belongs to the same part as all runs that
// it touches below and above.
void MaskParts::FindRuns(int y, std::vector<int>& row) {
    const uint8_t* alpha = mask.Pixels().data() + mask.IndexOf(0, y);
    for (int x = 0; x < mask.Width();) {
        if (alpha[x] < AlphaMask::SolidFrom) {
            ++x;
            continue;
        }
        int start = x, cell = CellAt(x, y);
        while (x < mask.Width() && alpha[x] >= AlphaMask::SolidFrom && CellAt(x, y) == cell) ++x;
        row.push_back(int(runs.size()));
        runs.push_back({start, x, y, cell, int(runs.size())});
    }
}

void MaskParts::JoinRuns(const std::vector<int>& below, const std::vector<int>& row) {
    size_t next = 0;
    for (int upper : row) {
        const Run run = runs[size_t(upper)];
        while (next < below.size() && runs[size_t(below[next])].end <= run.start) ++next;
        for (size_t i = next; i < below.size() && runs[size_t(below[i])].start < run.end; ++i)
            if (runs[size_t(below[i])].cell == run.cell) {
                int a = FirstOf(below[i]), b = FirstOf(upper);
                runs[size_t(std::max(a, b))].first = std::min(a, b);
            }
    }
}

int MaskParts::FirstOf(int run) {
    while (runs[size_t(run)].first != run) run = runs[size_t(run)].first = runs[size_t(runs[size_t(run)].first)].first;
    return run;
}

void MaskParts::NumberParts() {
    std::vector<int> partOfRun(runs.size());
    for (size_t i = 0; i < runs.size(); ++i) {
        size_t first = size_t(FirstOf(int(i)));
        if (first == i) {
            partOfRun[i] = int(parts.size());
            parts.emplace_back();
        }
        partOfRun[i] = partOfRun[first];
        Part& part = parts[size_t(partOfRun[i])];
        part.solidCount += runs[i].end - runs[i].start;
        part.bounds = part.bounds.Joined({runs[i].start, runs[i].y, runs[i].end, runs[i].y + 1});
    }
    if (parts.size() < 2) return;  // nobody will ask which pixel belongs where
    partOf.assign(mask.Pixels().size(), None);
    for (size_t i = 0; i < runs.size(); ++i)
        std::fill_n(partOf.begin() + mask.IndexOf(runs[i].start, runs[i].y), runs[i].end - runs[i].start, partOfRun[i]);
}

// Parts are numbered in the order of their first pixels, so the first of equals wins.
int MaskParts::Largest() const {
    auto largest = std::max_element(parts.begin(), parts.end(),
                                    [](const Part& a, const Part& b) { return a.solidCount < b.solidCount; });
    return largest == parts.end() ? None : int(largest - parts.begin());
}

AlphaMask MaskParts::Extract(int part, int feather) const {
    if (parts.size() < 2) return mask;
    AlphaMask alone = mask.EmptyCopy();
    PixelRect area = parts[size_t(part)].bounds.Grown(std::max(feather, 1)).Within(mask.Width(), mask.Height());
    for (int y = area.bottom; y < area.top; ++y)
        for (int x = area.left; x < area.right; ++x) {
            int index = mask.IndexOf(x, y), alpha = mask.Pixels()[size_t(index)], owner = partOf[size_t(index)];
            if (alpha == 0) continue;
            if (owner == None) {
                if (NearestPart(x, y, feather) != part) alpha = 0;
            } else if (feather > 0) {
                int around = OwnOpacityAround(part, x, y);
                if (owner != part)
                    alpha = std::min(around, AlphaMask::SolidFrom - 1);
                else if (around >= 0)
                    alpha = std::clamp<int>(around, AlphaMask::SolidFrom, alpha);
            } else if (owner != part) {
                alpha = 0;
            }
            alone.Set(index, uint8_t(std::max(alpha, 0)));
        }
    return alone;
}

int MaskParts::PartAt(int x, int y) const {
    bool isInside = x >= 0 && y >= 0 && x < mask.Width() && y < mask.Height();
    return isInside ? partOf[size_t(mask.IndexOf(x, y))] : None;
}

int MaskParts::NearestPart(int x, int y, int reach) const {
    int nearest = std::numeric_limits<int>::max(), part = None;
    for (int dy = -reach; dy <= reach; ++dy)
        for (int dx = -reach; dx <= reach; ++dx) {
            int distance = dx * dx + dy * dy;
            if (distance >= nearest) continue;
            if (int found = PartAt(x + dx, y + dy); found != None) nearest = distance, part = found;
        }
    return part;
}

// The mean opacity that the part has around a pixel at which it meets another part; -1
// where no other part is near.
int MaskParts::OwnOpacityAround(int part, int x, int y) const {
    int sum = 0;
    bool isBreak = false;
    for (int dy = -1; dy <= 1; ++dy)
        for (int dx = -1; dx <= 1; ++dx) {
            int owner = PartAt(x + dx, y + dy);
            if (owner == part)
                sum += mask.At(x + dx, y + dy);
            else if (owner != None)
                isBreak = true;
        }
    return isBreak ? sum / 9 : -1;
}

int ShardCount(const AlphaMask& mask, float perPixel, int most) {
    double fullSize = double(mask.SolidCount()) * mask.Sharpness() * mask.Sharpness();
    return int(std::min(std::ceil(fullSize * perPixel), double(most)));
}
