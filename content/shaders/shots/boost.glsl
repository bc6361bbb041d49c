// A projectile that carries more than usual: it glows in waves of one colour.
uniform vec4 _Glow;
void main() {
    result = texture(_MainTex, uv) * tint;
    float wave = 0.5 + 0.5 * sin(_Time * 14.0);
    float light = smoothstep(0.12, 0.45, dot(result.rgb, vec3(0.3, 0.59, 0.11)));  // outlines stay dark
    result.rgb = mix(result.rgb, _Glow.rgb, light * (0.45 + 0.4 * wave));
}
