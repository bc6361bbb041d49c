// Letters from distance fields: 0.5 lies on the rim of a letter, more is inside. A letter
// can be drawn wider than it is, for outlines and shadows.
#ifdef VERTEX
out vec2 uv;
out vec4 tint;
out float rim;
void main() {
    // Places count in parts of a square, which the sheet fills as it grows.
    vec2 sheet = vec2(textureSize(_MainTex, 0));
    uv = uv0.xy * vec2(1.0, sheet.x / sheet.y);
    tint = color;
    rim = 0.5 - uv1.x;
    gl_Position = _ViewProjection * vec4(position, 1.0);
}
#else
in vec2 uv;
in vec4 tint;
in float rim;
void main() {
    float field = texture(_MainTex, uv).r;
    float soft = max(fwidth(field) * 0.75, 0.002);
    result = vec4(tint.rgb, tint.a * smoothstep(rim - soft, rim + soft, field));
}
#endif
