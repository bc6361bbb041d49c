// A sheet of one or two colours with a pattern that may drift and turn. The pattern's picture
// lies in an atlas, so it is repeated by hand.
#ifdef VERTEX
out vec2 at;
out vec4 tint;
void main() {
    at = uv0.xy;
    tint = color;
    gl_Position = _ViewProjection * vec4(position, 1.0);
}
#else
in vec2 at;
in vec4 tint;
uniform vec4 _RectSize, _FillColor, _GradientParams, _GradientFrom, _GradientTo;
uniform vec4 _PatternColor, _PatternST, _PatternScrollSpeed, _PatternArea, _PatternPixels;
uniform float _UseGradient, _UsePattern, _PatternRot, _PatternSpinSpeed;

vec4 Pattern(vec2 p) {
    float angle = _PatternRot + radians(_PatternSpinSpeed) * _Time, c = cos(angle), s = sin(angle);
    vec2 place = mat2(c, s, -s, c) * p / max(_PatternPixels.xy, 1.0) * _PatternST.xy + _PatternST.zw;
    place += _PatternScrollSpeed.xy * _Time;
    vec2 slopeX = dFdx(place) * _PatternArea.zw, slopeY = dFdy(place) * _PatternArea.zw;
    return textureGrad(_MainTex, _PatternArea.xy + fract(place) * _PatternArea.zw, slopeX, slopeY) * _PatternColor;
}

void main() {
    vec4 fill = _FillColor;
    if (_UseGradient > 0.0) {
        float along = dot(at - 0.5, _GradientParams.xy) + 0.5;
        fill = mix(_GradientFrom, _GradientTo, clamp((along - 0.5 - _GradientParams.z) / _GradientParams.w + 0.5, 0.0, 1.0));
    }
    if (_UsePattern > 0.0) {
        vec4 pattern = Pattern((at - 0.5) * _RectSize.xy);
        fill.rgb = mix(fill.rgb, pattern.rgb, pattern.a);
    }
    result = fill * tint;
}
#endif
