// A picture with parts shot away. The mask tells what is left of it; it is coarser than the
// picture, so its contrast is raised until the edges are crisp. Where something is missing,
// the rim of the hole is sooty.
uniform sampler2D _Mask;
uniform vec4 _MaskFit;  // size of the picture on the mask, sharpness, soot

// The rows of the mask count from the bottom.
float Left(vec2 at) { return texture(_Mask, vec2(at.x, 1.0 - at.y) * _MaskFit.xy).r; }

float Missing(vec2 at) { return clamp(texture(_MainTex, at).a - Left(at), 0.0, 1.0); }

void main() {
    vec4 picture = texture(_MainTex, uv);
    float alpha = clamp((Left(uv) - 0.5) * _MaskFit.z + 0.5, 0.0, 1.0);
    vec2 reach = 1.6 / (vec2(textureSize(_Mask, 0)) * _MaskFit.xy);
    float missing = Missing(uv + reach * vec2(0.9, 0.4)) + Missing(uv - reach * vec2(0.9, 0.4)) +
                    Missing(uv + reach * vec2(0.4, -0.9)) + Missing(uv - reach * vec2(0.4, -0.9));
    float soot = smoothstep(0.05, 0.5, missing / 4.0) * _MaskFit.w;
    result = vec4(mix(picture.rgb, vec3(0.16, 0.11, 0.1), soot), picture.a * alpha) * tint;
}
