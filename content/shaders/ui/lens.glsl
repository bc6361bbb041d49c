// A round view into the world.
void main() {
    float away = distance(uv, vec2(0.5)), soft = fwidth(away);
    float inside = 1.0 - smoothstep(0.49 - soft, 0.49 + soft, away);
    result = vec4(texture(_MainTex, uv).rgb, inside) * tint;
}
