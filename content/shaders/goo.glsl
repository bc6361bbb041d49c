// Drops as a distance field: below 0 is inside. Where two of them are near, the smaller
// distance takes some of the other, and they flow together.
#ifdef VERTEX
out vec2 place;
out vec4 fill;
void main() {
    place = uv0.xy;
    fill = color;
    gl_Position = _ViewProjection * vec4(position, 1.0);
}
#else
in vec2 place;
in vec4 fill;
uniform vec4 _Drops[48];
uniform float _Count;
uniform float _Stickiness;
uniform float _RimWidth;
uniform vec4 _Rim;

float Field(vec2 at) {
    float nearest = 1e5;
    for (int i = 0; i < int(_Count); ++i) {
        float here = distance(at, _Drops[i].xy) - _Drops[i].z;
        float share = max(_Stickiness - abs(nearest - here), 0.0) / _Stickiness;
        nearest = min(nearest, here) - share * share * _Stickiness * 0.25;
    }
    return nearest;
}

void main() {
    float field = Field(place);
    float soft = fwidth(field);
    float within = smoothstep(soft, -soft, field);
    float inner = smoothstep(soft, -soft, field + _RimWidth);
    // Light falls from the upper left: a bright spot inside, a shade at the lower right.
    float light = smoothstep(0.04, 0.0, abs(Field(place + vec2(-0.1, 0.1)) + _RimWidth * 2.2) - 0.02) * inner;
    float shade = smoothstep(0.0, 0.3, Field(place + vec2(0.16, -0.16)) + 0.18) * inner;
    vec3 body = mix(fill.rgb, fill.rgb * 0.72, shade) + light * 0.3;
    result = vec4(mix(_Rim.rgb, body, inner), within * fill.a);
}
#endif
