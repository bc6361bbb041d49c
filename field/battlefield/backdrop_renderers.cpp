#include "field/battlefield/backdrop_renderers.h"

#include <cmath>

#include "engine/draw/camera.h"
#include "engine/math/numbers.h"
#include "field/battlefield/backdrop_values.h"
#include "field/battlefield/layer_repeat_mask_cache.h"

namespace {

// Pictures that end above the ones before them go on a little below their lower edge.
constexpr float footing = 2;

void AddRow(Mesh& mesh, Rect view, float y, Color color) {
    for (float x : {view.x, view.Max().x}) mesh.vertices.push_back({Vec2(x, y), color, {Vec4{0.5f, 0.5f, 0, 0}}});
}

// Joins the last two rows, each of two vertices.
void JoinRows(Mesh& mesh) {
    auto end = int(mesh.vertices.size());
    for (int back : {4, 2, 3, 3, 2, 1}) mesh.indices.push_back(uint16_t(end - back));
}

}  // namespace

const Material& BackdropSky::Of(ShaderProperty value) {
    return Overrides().Has(value) || !material ? Overrides() : *material;
}

const Mesh& BackdropSky::Shape() {
    const BackdropValues& id = BackdropValues::Ids();
    sky.Clear();
    Ref<Camera> camera = Camera::Main();
    if (!camera) return sky;
    auto number = [&](ShaderProperty of) { return Of(of).GetFloat(of); };
    auto color = [&](ShaderProperty of) { return Of(of).GetColor(of).WithAlpha(GetColor().a); };

    Rect view = camera->View();
    float base = number(id.baseY) + number(id.globalOffsetY), zone = std::max(number(id.zoneHeight), 0.01f);
    Color bottom = color(id.bottomColor), top = color(id.topColor);
    Color below = number(id.useBottom) > 0 ? color(id.separateBottom) : bottom;
    Color above = number(id.useTop) > 0 ? color(id.separateTop) : top;
    AddRow(sky, view, std::min(view.y, base - 1), below);
    const std::pair<float, Color> rows[] = {
        {base - 0.5f, below}, {base, bottom}, {base + zone, top}, {base + 2 * zone, above}};
    for (const auto& [y, tone] : rows) {
        AddRow(sky, view, y, tone);
        JoinRows(sky);
    }
    if (view.Max().y > base + 2 * zone) {
        AddRow(sky, view, view.Max().y, above);
        JoinRows(sky);
    }
    return sky;
}

std::shared_ptr<Texture> BackdropLayer::Picture() const {
    ShaderProperty tex = BackdropValues::Ids().tex[slot];
    return Sky()->Of(tex).GetTexture(tex);
}

const Mesh& BackdropLayer::Shape() {
    const BackdropValues& id = BackdropValues::Ids();
    mesh.Clear();
    Ref<BackdropSky> sky = Sky();
    Ref<Camera> camera = Camera::Main();
    std::shared_ptr<Texture> texture = Picture();
    auto number = [&](ShaderProperty of) { return sky->Of(of).GetFloat(of); };
    if (!camera || !texture || number(id.layerCount) <= float(slot)) return mesh;

    Vec4 area = sky->Of(id.area[slot]).GetVector(id.area[slot]);
    float width = number(id.worldWidth[slot]) * number(id.scale[slot]);
    Vec2 pixels = texture->Size() * Vec2(std::abs(area.z), std::abs(area.w));
    float height = width * pixels.y / pixels.x;
    if (!(width > 0.01f)) return mesh;

    // As seen from the camera: what is far away goes along with it.
    float cameraX = -number(id.cameraX);
    float goneBy = number(id.parallax[slot]) * (cameraX - number(id.refX) + number(id.transitionOffsetX));
    float middle = cameraX - goneBy + number(id.offsetX[slot]) + number(id.speedX[slot]) * float(Time::Now());
    float foot = number(id.baseY) + number(id.globalOffsetY) + number(id.offsetY[slot]);
    float fade = number(id.fadeBottom[slot]) > 0 ? number(id.fadeDistance[slot]) : 0;
    bool isJumping = number(id.randomizesY[slot]) > 0;

    int maskWidth = std::max(int(number(id.maskWidth)), 1);
    const std::vector<Color32>* pattern = nullptr;  // none: a copy everywhere
    if (number(id.repeats[slot]) > 0)
        pattern = &LayerRepeatMaskCache::GetPattern(int(number(id.gapMin[slot])), int(number(id.gapMax[slot])),
                                                    int(number(id.seed[slot])), maskWidth);
    Rect view = camera->View();
    for (float copy = std::ceil((view.x - middle) / width - 0.5f); middle + (copy - 0.5f) * width < view.Max().x;
         ++copy) {
        Color32 place = pattern ? (*pattern)[size_t(Repeat(copy, float(maskWidth)))] : Color32();
        if (place.r == 0) continue;
        float lift = isJumping ? Lerp(number(id.randomMin[slot]), number(id.randomMax[slot]), place.g / 255.f) : 0;
        AddCopy({middle + (copy - 0.5f) * width, foot + lift, width, height}, fade);
    }
    return mesh;
}

void BackdropLayer::AddCopy(Rect area, float fadeHeight) {
    const BackdropValues& id = BackdropValues::Ids();
    Ref<BackdropSky> sky = Sky();
    auto number = [&](ShaderProperty of) { return sky->Of(of).GetFloat(of); };
    Rect whole = area;
    if (float low = number(id.clipMinX), high = number(id.clipMaxX); low != high) {
        float left = std::max(area.x, low), right = std::min(area.Max().x, high);
        if (left >= right) return;
        area = {left, area.y, right - left, area.height};
    }
    Vec4 uv = sky->Of(id.area[slot]).GetVector(id.area[slot]);
    Color tint = sky->Of(id.tint[slot]).GetColor(id.tint[slot]);
    tint.a *= sky->GetColor().a;
    bool isPainted = number(id.blendType[slot]) > 0.5f;
    Vec4 paint{isPainted ? number(id.blendStrength[slot]) : 0, number(id.lightness[slot]), 0, 0};
    float strength = number(id.gradientStrength[slot]);

    auto addRow = [&](float y, float opacity) {
        float share = Clamp01((y - whole.y) / whole.height);
        float light = Lerp(1.f, Lerp(number(id.gradientDark[slot]), number(id.gradientLight[slot]), share), strength);
        Color color{tint.r * light, tint.g * light, tint.b * light, tint.a * opacity};
        for (float x : {area.x, area.Max().x}) {
            Vec4 at{uv.x + uv.z * (x - whole.x) / whole.width, uv.y + uv.w * share, 0, 0};
            mesh.vertices.push_back({Vec2(x, y), color, {at, paint}});
        }
    };
    if (fadeHeight > 0) {
        addRow(whole.y, 0);
        addRow(whole.y + std::min(fadeHeight, whole.height), 1);
    } else {
        addRow(whole.y - footing, 1);
        addRow(whole.y, 1);
    }
    JoinRows(mesh);
    addRow(whole.Max().y, 1);
    JoinRows(mesh);
}
