#pragma once
#include "engine/ui/image_view.h"
#include "ui/kit/background_material.h"

namespace Tessaro {

struct BackgroundStyle;

// The plate that nearly every panel, card and button is drawn on: rounded, outlined, with
// whatever else its look asks for, sharp at any size. Change a single thing by
//
//     plate->Change([](BackgroundLook& l) { l.fillColor = Palette::Go; });
//
// or everything at once with a style.
class Background : public ImageView {
public:
    // What was wished for, within its ranges, and what this size has room for.
    const BackgroundLook& Wish() const { return wish; }
    BackgroundLook Look() const;

    void Change(auto edit) {
        BackgroundLook changed = wish;
        edit(changed);
        SetLook(std::move(changed));
    }
    void SetLook(BackgroundLook look);
    void SetStyle(const BackgroundStyle& style);

    ShaderType GetCurrentShaderType() const { return ShaderTypeFor(Look()); }
    std::vector<std::string> GetFeaturesPreventingOptimization() const {
        return FeaturesPreventingOptimization(Look());
    }

    // The pattern's texture belongs to the material.
    std::shared_ptr<Texture> Picture() const override { return nullptr; }

    void OnFrame() override;

protected:
    // The rectangle with room for what is drawn around it.
    void Build(Mesh& mesh) override;

private:
    void AddPart(Mesh& mesh, Vec2 low, Vec2 high) const;

    BackgroundLook wish, shown;
    std::shared_ptr<BackgroundMaterial> shared;
};

}  // namespace Tessaro
