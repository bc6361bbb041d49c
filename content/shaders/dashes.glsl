// A dashed line that fades as a whole.
#ifdef VERTEX
out vec2 way;
void main() {
    way = uv0.xy;
    gl_Position = _ViewProjection * vec4(position, 1.0);
}
#else
in vec2 way;
uniform vec4 _Color;
uniform float _Dashes;

void main() {
    float along = way.x * _Dashes, soft = fwidth(along);
    float dash = 1.0 - smoothstep(0.3 - soft, 0.3 + soft, abs(fract(along) - 0.5));
    result = vec4(_Color.rgb, _Color.a * dash);
}
#endif
