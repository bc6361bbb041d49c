// A round view into the world.
#ifdef VERTEX
out vec2 uv;
out vec4 tint;
void main() {
    uv = uv0.xy;
    tint = color;
    gl_Position = _ViewProjection * vec4(position, 1.0);
}
#else
in vec2 uv;
in vec4 tint;
void main() {
    float away = distance(uv, vec2(0.5)), soft = fwidth(away);
    float inside = 1.0 - smoothstep(0.49 - soft, 0.49 + soft, away);
    result = vec4(texture(_MainTex, uv).rgb, inside) * tint;
}
#endif
