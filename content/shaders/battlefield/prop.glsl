// A thing that stands in the landscape. Its tint leaves the ink of its lines alone.
void main() {
    vec4 seen = texture(_MainTex, uv);
    float light = dot(seen.rgb, vec3(0.3, 0.59, 0.11));
    result = vec4(seen.rgb * mix(vec3(1.0), tint.rgb, smoothstep(0.16, 0.4, light)), seen.a * tint.a);
}
