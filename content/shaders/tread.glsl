// A belt of links around wheels: thick pads on the outer side, a rubber band within. The way along the line counts
// from 0 to 1, the one across it from the outer to the inner side.
#ifdef VERTEX
out vec2 way;
out vec4 tint;
void main() {
    way = uv0.xy;
    tint = color;
    gl_Position = _ViewProjection * vec4(position, 1.0);
}
#else
in vec2 way;
in vec4 tint;
uniform float _Links;  // on the whole belt
uniform float _Speed;  // how many have passed

const vec3 ink = vec3(0.169, 0.129, 0.251);

float Step(float edge, float value, float soft) { return smoothstep(edge - soft, edge + soft, value); }

void main() {
    float along = way.x * _Links - _Speed, across = way.y;
    float softAlong = fwidth(way.x * _Links), softAcross = fwidth(across);
    float fromMiddle = abs(fract(along) - 0.5);
    // The pads stand out of the band, with gaps between them.
    float pad = 1.0 - Step(0.36, fromMiddle, softAlong);
    float padFace = (1.0 - Step(0.24, fromMiddle, softAlong)) * Step(0.14, across, softAcross);
    float band = Step(0.34, across, softAcross);
    float bandFace = Step(0.53, across, softAcross) * (1.0 - Step(0.82, across, softAcross));
    float seam = Step(0.42, fromMiddle, softAlong);
    vec3 face = mix(tint.rgb, tint.rgb * 0.62, seam);
    vec3 colour = mix(ink, face, bandFace);
    colour = mix(colour, min(tint.rgb * 1.3, vec3(1.0)), padFace * (1.0 - band));
    float rim = smoothstep(0.0, softAcross * 1.5, across) * smoothstep(0.0, softAcross * 1.5, 1.0 - across);
    result = vec4(colour, max(pad, band) * rim * tint.a);
}
#endif
