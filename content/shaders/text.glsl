// Letters from distance fields: 0.5 lies on the rim of a letter, more is inside. The
// second channel tells how much the field changes over a pixel's worth of letter size, the
// third one the outline: its width in the field and its colour.
#ifdef VERTEX
out vec2 uv;
out vec4 fill;
out vec4 outline;
out float outlineWidth;
void main() {
    uv = uv0.xy;
    fill = color;
    outlineWidth = uv1.x;
    outline = uv2;
    gl_Position = _ViewProjection * vec4(position, 1.0);
}
#else
in vec2 uv;
in vec4 fill;
in vec4 outline;
in float outlineWidth;
void main() {
    float field = texture(_MainTex, uv).r;
    float soft = max(fwidth(field) * 0.75, 0.002);
    float inside = smoothstep(0.5 - soft, 0.5 + soft, field);
    float within = smoothstep(0.5 - outlineWidth - soft, 0.5 - outlineWidth + soft, field);
    float rim = outlineWidth > 0.0 ? within * outline.a : 0.0;
    float alpha = mix(rim, 1.0, inside);
    vec3 rgb = mix(outline.rgb, fill.rgb, outlineWidth > 0.0 ? inside : 1.0);
    result = vec4(rgb, alpha * fill.a);
}
#endif
