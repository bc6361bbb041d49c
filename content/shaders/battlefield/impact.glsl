// The screen at the moment of a hit: its middle swells, the colours part towards its edges, and light floods it.
uniform float _Lens, _Chroma, _Flash;
void main() {
    vec2 here = vec2(uv.x, 1.0 - uv.y), away = here - 0.5;
    float far = dot(away, away) * 2.0;  // 1 in the corners
    vec2 from = here - away * _Lens * (1.0 - far), parting = away * _Chroma * (0.3 + far);
    vec3 seen = vec3(texture(_MainTex, from + parting).r, texture(_MainTex, from).g, texture(_MainTex, from - parting).b);
    result = vec4(mix(seen, vec3(1.0, 0.97, 0.88), _Flash), 1.0);
}
