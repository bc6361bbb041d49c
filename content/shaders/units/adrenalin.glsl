// A unit whose heart races: it glows in hot waves.
void main() {
    result = texture(_MainTex, uv) * tint;
    float wave = 0.5 + 0.5 * sin(_Time * 9.0);
    float light = smoothstep(0.12, 0.45, dot(result.rgb, vec3(0.3, 0.59, 0.11)));  // outlines stay dark
    result.rgb = mix(result.rgb, vec3(1.0, 0.62, 0.12), light * (0.3 + 0.4 * wave));
}
