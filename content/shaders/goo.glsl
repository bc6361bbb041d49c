// Drops as a distance field. Where two of them are near, they flow together.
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
uniform vec4 _Gradient;  // from, to, gamma
uniform sampler2D _FillTex;
uniform vec4 _FillU;  // the texture's axes in the world
uniform vec4 _FillV;
uniform vec4 _Outline;  // width, feather; so are the next two
uniform vec4 _OutlineCol;
uniform vec4 _RimShadow;
uniform vec4 _RimShadowDir;  // and how narrowly it faces there
uniform vec4 _RimShadowColor;
uniform vec4 _FillShade;
uniform vec4 _FillShadeDir;  // and where the goo begins along it
uniform vec4 _FillShadeColor;

// How far it is to the rim, below 0 inside, and which way leads out.
vec3 Field(vec2 at) {
    vec3 field = vec3(1e5, 0.0, 0.0);
    for (int i = 0; i < int(_Count); ++i) {
        vec2 from = at - _Drops[i].xy;
        float far = length(from);
        vec3 drop = vec3(far - _Drops[i].z, from / max(far, 1e-4));
        float others = clamp(0.5 + 0.5 * (drop.x - field.x) / _Stickiness, 0.0, 1.0);
        field = mix(drop, field, others);
        field.x -= _Stickiness * others * (1.0 - others);
    }
    return field;
}

void main() {
    vec3 field = Field(place);
    float depth = -field.x, soft = fwidth(depth);
    vec2 outwards = normalize(field.yz + 1e-6);
    float within = smoothstep(-soft, soft, depth + _Outline.x);
    float body = smoothstep(-0.5, 0.5, depth / max(_Outline.y, 2.0 * soft));

    // Thin at the rim, where light shines through.
    vec3 at = vec3(place, 1.0);
    vec3 colour = fill.rgb * texture(_FillTex, vec2(dot(_FillU.xyz, at), dot(_FillV.xyz, at))).rgb;
    float thickness = clamp((depth - _Gradient.x) / max(_Gradient.y - _Gradient.x, 1e-4), 0.0, 1.0);
    thickness = pow(thickness, max(_Gradient.z, 1e-4));
    colour = mix(mix(colour, vec3(1.0), 0.2), colour, thickness);

    float along = dot(place, _FillShadeDir.xy) - _FillShadeDir.z;
    float shade = 1.0 - smoothstep(_FillShade.x, _FillShade.x + _FillShade.y, along);
    colour = mix(colour, _FillShadeColor.rgb, shade * _FillShadeColor.a);

    float facing = pow(max(dot(outwards, _RimShadowDir.xy), 0.0), _RimShadowDir.z);
    float rim = 1.0 - smoothstep(_RimShadow.x, _RimShadow.x + _RimShadow.y, depth);
    colour = mix(colour, _RimShadowColor.rgb, rim * facing * _RimShadowColor.a);

    // Light falls from the upper left and shines on the bulge.
    float bulge = 1.0 - smoothstep(0.0, 0.03, abs(depth - 0.07) - 0.015);
    colour += 0.45 * bulge * smoothstep(0.75, 0.95, dot(outwards, vec2(-0.6, 0.8)));
    result = vec4(mix(_OutlineCol.rgb, colour, body), within * fill.a);
}
#endif
