// A layer behind an arena: its picture times a colour, or painted over with it.
#ifdef VERTEX
out vec2 uv;
out vec4 tint;
out vec2 paint;  // how much the colour covers, and how much of the picture's light shows through it
void main() {
    uv = uv0.xy;
    paint = uv1.xy;
    tint = color;
    gl_Position = _ViewProjection * vec4(position, 1.0);
}
#else
in vec2 uv;
in vec4 tint;
in vec2 paint;
void main() {
    vec4 seen = texture(_MainTex, uv);
    float light = dot(seen.rgb, vec3(0.3, 0.59, 0.11));
    vec3 painted = tint.rgb * (1.0 - paint.y + paint.y * light);
    result = vec4(mix(seen.rgb * tint.rgb, painted, paint.x), seen.a * tint.a);
}
#endif
