/*
 * Feeds the camera's x to the background's material, into the renderer's overrides or the shared
 * material. OnEnabled fixes the reference and the base once, and UpdateMaterial then refreshes the
 * camera's value every late frame.
 */
#include "field/battlefield/parallax_background_material_driver.h"

namespace {

const ShaderProperty& CameraX() {
    // Being local, the property is made on first use and not at program start.
    static const ShaderProperty id("_CameraX");
    return id;
}
const ShaderProperty& RefX() {
    static const ShaderProperty id("_RefX");
    return id;
}

}  // namespace

Material* ParallaxBackgroundMaterialDriver::Values() {
    if (!_sr) _sr = Get<SpriteRenderer>();
    if (!_sr) return nullptr;
    return useSharedMaterial ? _sr->material.get() : &_sr->Overrides();
}

void ParallaxBackgroundMaterialDriver::OnEnabled() {
    if (!targetCamera) targetCamera = Camera::Main();
    Material* values = Values();
    if (!values) return;
    // The reference is stored as it is, but UpdateMaterial negates the camera's x: a camera at 12
    // gives _RefX 12 and _CameraX -12.
    if (lockReferenceXOnEnable) values->SetFloat(RefX(), targetCamera ? targetCamera->Place().Position().x : 0);
    if (setBaseFromTransformOnEnable) {
        values->SetFloat("_LayerBaseX", Place().Position().x);
        values->SetFloat("_LayerBaseY", Place().Position().y);
    }
    UpdateMaterial();
}

void ParallaxBackgroundMaterialDriver::UpdateMaterial() {
    // Looked up again in case no camera existed on enabling.
    if (!targetCamera) targetCamera = Camera::Main();
    if (!targetCamera) return;
    if (Material* values = Values()) values->SetFloat(CameraX(), -targetCamera->Place().Position().x);
}

float ParallaxBackgroundMaterialDriver::GetReferenceX() {
    Material* values = Values();
    return values ? values->GetFloat(RefX()) : 0;
}

void ParallaxBackgroundMaterialDriver::SetReferenceX(float referenceX) {
    if (Material* values = Values()) values->SetFloat(RefX(), referenceX);
}
