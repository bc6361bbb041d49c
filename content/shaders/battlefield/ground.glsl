// The rim of the ground: bands of grass whose lower edges hang down in tufts.
#ifdef VERTEX
out vec4 tint;
out vec3 place;  // along the ground, below the band's upper edge, above its lower one
void main() {
    tint = color;
    place = uv1.xyz;
    gl_Position = _ViewProjection * vec4(position, 1.0);
}
#else
in vec4 tint;
in vec3 place;

// Without a sine, which takes long where a processor draws.
float Chance(float n) {
    n = fract(n * 0.1031);
    n *= n + 33.33;
    return fract(2.0 * n * n);
}

// How far the edge is drawn up at this place: 0 at the tip of a tuft.
float Notch(float x, float width, float seed) {
    float cell = floor(x / width), across = fract(x / width) * 2.0 - 1.0;
    float longest = 0.55 + 0.45 * Chance(cell + seed);
    return 1.0 - longest * sqrt(max(0.0, 1.0 - across * across));
}

void main() {
    float edge = 0.24 * min(Notch(place.x, 0.62, 0.0), Notch(place.x + 0.3, 0.47, 9.0));
    float soft = fwidth(place.z) + 0.001;
    float high = clamp(place.y / (fwidth(place.y) + 0.0001), 0.0, 1.0);  // no steps along the upper edge
    result = vec4(tint.rgb, tint.a * high * smoothstep(-soft, soft, place.z - edge));
}
#endif
