// The base of a castle. The more of the castle is gone, the more cracks run over it, and in the end it turns dark.
uniform vec4 _Destroy_Tiling;  // cells over the whole picture
uniform float _Factor, _Darken;

vec2 Chance(vec2 cell) {
    return fract(sin(vec2(dot(cell, vec2(127.1, 311.7)), dot(cell, vec2(269.5, 183.3)))) * 43758.5453);
}

// The way to the border between the two nearest of many chance points.
float ToCrack(vec2 at) {
    vec2 cell = floor(at);
    float nearest = 9.0, second = 9.0;
    for (int y = -1; y <= 1; ++y)
        for (int x = -1; x <= 1; ++x) {
            vec2 other = cell + vec2(x, y);
            float way = distance(at, other + Chance(other));
            second = min(second, max(nearest, way));
            nearest = min(nearest, way);
        }
    return second - nearest;
}

void main() {
    vec4 picture = texture(_MainTex, uv);
    vec2 at = uv * _Destroy_Tiling.xy;
    // Cracks appear in one place after the other.
    float damage = clamp((_Factor - 0.1) * 2.0, 0.0, 1.0);
    float here = smoothstep(0.0, 0.25, damage - 0.75 * Chance(floor(at * 0.7)).x);
    float crack = (1.0 - smoothstep(0.02, 0.07, ToCrack(at + 0.15 * sin(at.yx * 7.0)))) * here;
    vec3 colour = mix(picture.rgb, vec3(0.17, 0.13, 0.25), crack * 0.9);
    result = vec4(colour * _Darken, picture.a) * tint;
}
