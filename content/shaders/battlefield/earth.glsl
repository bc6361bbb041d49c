// The earth below the grass: darker with its depth, in soft layers, with stones in it.
#ifdef VERTEX
out vec4 tint;
out vec2 world;
out float depth, edge;  // below the surface, and below an edge that wants to be smooth
void main() {
    tint = color;
    world = position.xy;
    depth = uv1.y;
    edge = mix(1000.0, uv1.y, uv1.w);
    gl_Position = _ViewProjection * vec4(position, 1.0);
}
#else
in vec4 tint;
in vec2 world;
in float depth, edge;

// Without a sine, which takes long where a processor draws.
float Chance(vec2 n) {
    vec3 p = fract(n.xyx * 0.1031);
    p += dot(p, p.yzx + 33.33);
    return fract((p.x + p.y) * p.z);
}

// A round stone in some cells of a grid: below 0 inside it.
float Stone(vec2 at, float size, float share, out float lift) {
    vec2 cell = floor(at / size), in_cell = fract(at / size) - 0.5;
    float dice = Chance(cell);
    vec2 middle = (vec2(Chance(cell + 3.1), Chance(cell + 7.7)) - 0.5) * 0.4;
    vec2 shape = vec2(0.1 + 0.12 * Chance(cell + 1.3), 0.07 + 0.07 * Chance(cell + 5.9));
    vec2 away = (in_cell - middle) / shape;
    lift = away.y - away.x * 0.5;
    return dice < share ? (sqrt(sqrt(dot(away * away, away * away))) - 1.0) * shape.y * size : 1.0;
}

void main() {
    vec3 earth = tint.rgb;
    float wave = sin(world.x * 0.35) * 0.35 + sin(world.x * 0.83 + 2.0) * 0.16;
    float soft = fwidth(world.y) + 0.002;
    // Each layer is a little darker than the one above it, and stays where it is when somebody digs.
    for (int i = 0; i < 3; ++i) {
        float from = 1.7 + 2.3 * float(i) + wave * (1.0 - 0.3 * float(i));
        earth *= 1.0 - 0.1 * smoothstep(-soft, soft, 0.5 - world.y - from);
    }
    float lift, line = 1.5 * fwidth(world.y);
    for (int i = 0; i < 2; ++i) {
        float size = i == 0 ? 2.7 : 1.5;
        float stone = Stone(world + vec2(13.7, 5.3) * float(i), size, i == 0 ? 0.42 : 0.3, lift);
        float inside = (1.0 - smoothstep(-line, line, stone)) * smoothstep(0.9, 1.2, depth);
        earth = mix(earth, earth * mix(0.8, 1.2, smoothstep(0.2, 0.3, lift)), inside);
    }
    result = vec4(earth, tint.a * clamp(edge / (fwidth(edge) + 0.0001), 0.0, 1.0));
}
#endif
