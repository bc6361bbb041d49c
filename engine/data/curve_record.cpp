#include "engine/data/curve_record.h"

namespace records {
namespace {

// Calls `add` with the two halves of each pair in the list.
template <class Add>
void ReadPairs(const Json& json, Add add) {
    const auto& pairs = json.As<Json::Array>();
    for (size_t i = 0; i < pairs.size(); ++i) {
        try {
            const auto& pair = pairs[i].As<Json::Array>();
            if (pair.size() != 2) throw JsonError("expected a pair");
            add(float(pair[0].Number()), pair[1]);
        } catch (const JsonError& error) {
            throw error.Within("[" + std::to_string(i) + "]");
        }
    }
}

}  // namespace

Json Form<Curve>::Write(const Curve& curve) {
    Json::Array pairs;
    for (const Curve::Key& key : curve.Keys()) pairs.push_back(Json::Array{key.time, key.value});
    return pairs;
}

void Form<Curve>::Read(const Json& json, Curve& curve) {
    std::vector<Curve::Key> keys;
    ReadPairs(json, [&](float time, const Json& value) { keys.push_back({time, float(value.Number())}); });
    curve = Curve(std::move(keys));
    curve.SmoothTangents();
}

void Form<Gradient>::Read(const Json& json, Gradient& gradient) {
    std::vector<Gradient::ColorKey> colors;
    std::vector<Gradient::AlphaKey> alphas;
    ReadPairs(json, [&](float at, const Json& value) {
        Color color;
        FromJson(value, color);
        colors.push_back({at, color});
        alphas.push_back({at, color.a});
    });
    gradient = Gradient(std::move(colors), std::move(alphas));
}

}  // namespace records
