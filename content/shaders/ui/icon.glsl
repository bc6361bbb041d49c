// A picture with an outline and a shadow, both grown out of its own opacity. The picture lies
// in an atlas; what is beyond its own bounds counts as empty.
#ifdef VERTEX
out vec2 uv;
flat out vec4 bounds;
out vec4 tint;
void main() {
    uv = uv0.xy;
    bounds = uv1;
    tint = color;
    gl_Position = _ViewProjection * vec4(position, 1.0);
}
#else
in vec2 uv;
flat in vec4 bounds;
in vec4 tint;
uniform vec4 _RectSize, _OutlineColor, _DropShadowColor, _DropShadowOffset;
uniform float _OutlineEnabled, _OutlineThickness, _OutlineOffset;
uniform float _DropShadowEnabled, _DropShadowBlur, _DropShadowSpread;
uniform float _GrayscaleEnabled, _GrayscalePower;

vec2 unit;  // of the canvas, as a way in the picture

vec4 Picture(vec2 at) {
    vec2 low = min(bounds.xy, bounds.zw), high = max(bounds.xy, bounds.zw);
    vec2 inside = step(low, at) * step(at, high);
    return texture(_MainTex, clamp(at, low, high)) * inside.x * inside.y;
}

// How solid the picture is anywhere within this distance.
float Grown(vec2 at, float distance) {
    float solid = Picture(at).a;
    if (distance <= 0.0) return solid;
    for (int i = 0; i < 16; ++i) {
        float angle = float(i) * 0.39269908;
        vec2 way = vec2(cos(angle), sin(angle)) * unit * distance;
        solid = max(solid, max(Picture(at + way).a, Picture(at + way * 0.5).a));
    }
    return solid;
}

#ifdef OFFSET_OUTLINE
// How solid it is everywhere within this distance.
float Shrunk(vec2 at, float distance) {
    float solid = Picture(at).a;
    for (int i = 0; i < 16; ++i) {
        float angle = float(i) * 0.39269908;
        solid = min(solid, Picture(at + vec2(cos(angle), sin(angle)) * unit * distance).a);
    }
    return solid;
}
#endif

vec4 Over(vec4 below, vec4 above) {
    float alpha = above.a + below.a * (1.0 - above.a);
    return vec4((above.rgb * above.a + below.rgb * below.a * (1.0 - above.a)) / max(alpha, 1e-4), alpha);
}

void main() {
    unit = (bounds.zw - bounds.xy) / _RectSize.xy;
    vec4 whole = Picture(uv);
    float reach = _OutlineEnabled > 0.0 ? max(_OutlineThickness - _OutlineOffset, 0.0) : 0.0;
#ifdef OFFSET_OUTLINE
    // It lies over the picture, between two shapes of it.
    float inwards = _OutlineOffset - _OutlineThickness, outer = inwards > 0.0 ? Shrunk(uv, inwards) : Grown(uv, reach);
    whole = Over(whole, vec4(_OutlineColor.rgb, _OutlineColor.a * (outer - Shrunk(uv, _OutlineOffset))));
#else
    if (_OutlineEnabled > 0.0) whole = Over(vec4(_OutlineColor.rgb, _OutlineColor.a * Grown(uv, reach)), whole);
#endif
    if (_GrayscaleEnabled > 0.0) whole.rgb = mix(whole.rgb, vec3(dot(whole.rgb, vec3(0.299, 0.587, 0.114))), _GrayscalePower);
    if (_DropShadowEnabled > 0.0) {
        vec2 from = uv - _DropShadowOffset.xy * unit;
        float dark = Grown(from, max(reach + _DropShadowSpread, 0.0));
        if (_DropShadowBlur > 0.0) dark = 0.5 * (dark + Grown(from, reach + _DropShadowSpread + _DropShadowBlur));
        whole = Over(vec4(_DropShadowColor.rgb, _DropShadowColor.a * dark), whole);
    }
    result = whole * tint;
}
#endif
