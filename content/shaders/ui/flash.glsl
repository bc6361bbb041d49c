// A picture that can flash up, with a slanted light that runs over it.
#ifdef VERTEX
out vec2 uv;
out vec2 at;
out vec4 tint;
void main() {
    uv = uv0.xy;
    at = position.xy;
    tint = color;
    gl_Position = _ViewProjection * vec4(position, 1.0);
}
#else
in vec2 uv;
in vec2 at;
in vec4 tint;
uniform float _Flash, _ShineLocation;
void main() {
    vec4 picture = texture(_MainTex, uv) * tint;
    float away = abs(fract((at.x + at.y * 0.5) * 0.004) - _ShineLocation);
    float light = _Flash * (1.5 - smoothstep(0.0, 0.15, away));
    result = vec4(min(picture.rgb + light * 0.6, 1.0), picture.a);
}
#endif
