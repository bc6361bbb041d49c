// A glowing strip in the ground. It opens from its middle, and arrows run along it while a castle stands on it.
#ifdef VERTEX
out vec3 place;
void main() {
    place = uv0.xyz;  // along in units, up from 0 to 1, along from 0 to 1
    gl_Position = _ViewProjection * vec4(position, 1.0);
}
#else
in vec3 place;
uniform vec4 _Glow;
uniform float _Reveal, _Active, _ArrowTransparency, _ArrowOffset;
void main() {
    float fromMiddle = abs(place.z - 0.5) * 2.0;
    float open = 1.0 - smoothstep(_Reveal * 1.1 - 0.1, _Reveal * 1.1, fromMiddle);
    float rim = smoothstep(0.80, 0.86, place.y) * (1.0 - smoothstep(0.97, 1.0, place.y));
    float pulse = 0.5 + 0.5 * sin(_Time * 3.0);
    float body = pow(max(place.y, 0.0), 1.6) * mix(0.45, 0.75 + 0.15 * pulse, _Active);

    float along = fract((place.x + _ArrowOffset * 4.0 + abs(place.y - 0.5) * 0.9) / 1.6);
    float arrow = smoothstep(0.0, 0.06, along) * (1.0 - smoothstep(0.30, 0.36, along));
    arrow *= smoothstep(0.12, 0.2, place.y) * (1.0 - smoothstep(0.72, 0.8, place.y)) * _ArrowTransparency;

    vec3 color = mix(_Glow.rgb, vec3(1.0), max(rim * 0.55, arrow * 0.6));
    result = vec4(color, max(max(body, rim), arrow * 0.85) * open);
}
#endif
