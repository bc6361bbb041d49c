// A sea seen from the side: its surface rolls, and it is darker below.
#ifdef VERTEX
out vec2 world;
out float depth;
void main() {
    world = position.xy;
    depth = uv0.y;  // of the whole sheet, from 0 at the top
    gl_Position = _ViewProjection * vec4(position, 1.0);
}
#else
uniform vec4 _Color;     // below
uniform vec4 _TopColor;  // at the surface
uniform float _Height;   // of the sheet, in units
in vec2 world;
in float depth;
void main() {
    float below = depth * _Height;
    float swell = 0.10 * sin(world.x * 0.9 + _Time * 1.3) + 0.06 * sin(world.x * 2.1 - _Time * 1.9);
    float under = below - 0.25 - swell;
    float soft = fwidth(below) + 0.002;
    float foam = 1.0 - smoothstep(0.09, 0.09 + soft, under);
    float second = 0.3 + 0.09 * sin(world.x * 1.4 - _Time) - under;
    float streak = smoothstep(-soft, soft, second) * smoothstep(-soft, soft, 0.12 - second);
    vec3 water = mix(_TopColor.rgb, _Color.rgb, smoothstep(0.0, 5.0, under));
    water = mix(water, vec3(1.0), max(foam * 0.85, streak * 0.35));
    float alpha = mix(mix(_TopColor.a, _Color.a, smoothstep(0.0, 5.0, under)), 1.0, foam);
    result = vec4(water, alpha * smoothstep(-soft, soft, under));
}
#endif
