// A plain picture, tinted.
#ifdef VERTEX
out vec2 uv;
out vec4 tint;
void main() {
    uv = uv0.xy;
    tint = color;
    gl_Position = _ViewProjection * vec4(position, 1.0);
}
#else
in vec2 uv;
in vec4 tint;
void main() { result = texture(_MainTex, uv) * tint; }
#endif
