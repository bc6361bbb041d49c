#pragma once
#include <memory>
#include <utility>

#include "engine/data/record.h"
#include "engine/math/curve.h"
#include "engine/math/gradient.h"

// Curves and gradients as they are drawn in our files: a curve is a list of [time, value]
// that it passes smoothly, a gradient a list of [place, "#colour"].
namespace records {

template <>
struct Form<Curve> {
    static Json Write(const Curve& curve);
    static void Read(const Json& json, Curve& curve);
};

template <>
struct Form<Gradient> {
    static void Read(const Json& json, Gradient& gradient);
};

template <>
struct Form<std::shared_ptr<const Gradient>> {
    static void Read(const Json& json, std::shared_ptr<const Gradient>& gradient) {
        Gradient read;
        FromJson(json, read);
        gradient = std::make_shared<const Gradient>(std::move(read));
    }
};

}  // namespace records
