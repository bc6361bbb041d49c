// The plate of panels and buttons: a rounded shape cut out of distances, so that it is sharp at
// any size. From outside in it is outline, frame, fill; a light band lies along the top and a
// dark one along the bottom. What a plate doesn't need is left out by switches: where a processor
// draws, both ways of an "if" cost their time.
#ifdef VERTEX
out vec2 at;
out vec2 size;
out vec4 tint;
void main() {
    at = uv0.xy;
    size = uv1.xy;
    tint = color;
    gl_Position = _ViewProjection * vec4(position, 1.0);
}
#else
in vec2 at;
in vec2 size;
in vec4 tint;

uniform vec4 _Radius, _Outline, _CornerOffset, _CornerOffsetY;
uniform float _HighlightH, _ShadowH;
uniform vec4 _FillColor, _HighlightColor, _ShadowColor, _OutlineColor;
uniform float _PatternFillOnly, _PatternRot, _PatternSpinSpeed;
uniform vec4 _GradientParams, _GradientFrom, _GradientTo;
uniform vec4 _PatternST, _PatternScrollSpeed, _PatternColor, _PatternArea, _PatternPixels;
uniform sampler2D _DistortTex;
uniform vec4 _DistortST, _DistortScrollSpeed, _DistortArea;
uniform float _DistortStrength;
uniform float _ShineWidth, _ShineRotation, _ShineProgress, _ShineOffset, _ShineSoftness, _ShineExcludeMask;
uniform vec4 _ShineColor, _ShineArea;
uniform sampler2D _ShineTex;
uniform float _GlowSize, _GlowOutlineEnabled, _GlowOutlineThickness;
uniform vec4 _GlowColor, _GlowOutlineColor;
uniform float _FrameOverlay, _FrameColorMode, _FrameTextureTiling, _FrameGradientOffset;
uniform vec4 _FrameThickness, _FrameColor, _FrameGradientArea;
uniform sampler2D _FrameGradientTex;
uniform float _BubbleSide, _BubbleSnapLine, _BubblePosition, _BubbleWidth, _BubbleHeight, _BubblePointOffset, _BubblePointRadius;
uniform float _DropShadowBlur, _DropShadowSpread, _DropShadowInFront;
uniform vec4 _DropShadowColor, _DropShadowOffset;
uniform float _InnerShadowSize, _InnerShadowDist, _InnerShadowAng, _InnerShadowChoke;
uniform vec4 _InnerShadowColor;
uniform float _BevelFillEnabled, _BevelFillDepth, _BevelFillSize, _BevelFillSoften, _BevelFillAngle, _BevelFillAltitude,
    _BevelFillHighlight, _BevelFillShadow;
uniform float _BevelFrameEnabled, _BevelFrameDepth, _BevelFrameSize, _BevelFrameSoften, _BevelFrameAngle,
    _BevelFrameAltitude, _BevelFrameHighlight, _BevelFrameShadow;
uniform float _MaskingExclude, _DebugMode;

float pixel;  // in units of the plate

// How much of the pixel lies inside of an edge.
float Cover(float distance) { return clamp(0.5 - distance / pixel, 0.0, 1.0); }
vec4 Premultiplied(vec4 c) { return vec4(c.rgb * c.a, c.a); }
vec4 Over(vec4 below, vec4 above) { return above + below * (1.0 - above.a); }

#ifdef TRAPEZOID
float Beyond(vec2 p, vec2 from, vec2 to) {
    vec2 way = normalize(to - from);
    return dot(p - from, vec2(-way.y, way.x));
}
#endif

// Beyond the left, top, right and bottom edge.
vec4 BeyondEdges(vec2 p) {
    vec2 half_ = size * 0.5;
#ifdef TRAPEZOID
    vec2 topLeft = vec2(-half_.x + _CornerOffset.x, half_.y - _CornerOffsetY.x);
    vec2 topRight = vec2(half_.x - _CornerOffset.y, half_.y - _CornerOffsetY.y);
    vec2 bottomRight = vec2(half_.x - _CornerOffset.z, -half_.y + _CornerOffsetY.z);
    vec2 bottomLeft = vec2(-half_.x + _CornerOffset.w, -half_.y + _CornerOffsetY.w);
    return vec4(Beyond(p, bottomLeft, topLeft), Beyond(p, topLeft, topRight), Beyond(p, topRight, bottomRight),
                Beyond(p, bottomRight, bottomLeft));
#else
    return vec4(-half_.x - p.x, p.y - half_.y, p.x - half_.x, -half_.y - p.y);
#endif
}

// The distance from the plate without its outermost parts.
float Body(vec2 p, vec4 inset) {
    vec4 edges = BeyondEdges(p) + inset;
    vec2 beyond = vec2(max(edges.x, edges.z), max(edges.y, edges.w));
    vec2 near = vec2(p.x < 0.0 ? inset.x : inset.z, p.y > 0.0 ? inset.y : inset.w);
    float radius = p.x < 0.0 ? (p.y > 0.0 ? _Radius.x : _Radius.w) : (p.y > 0.0 ? _Radius.y : _Radius.z);
    radius = max(min(radius, min(size.x, size.y) * 0.5) - min(near.x, near.y), 0.0);
    vec2 q = beyond + radius;
    return length(max(q, 0.0)) + min(max(q.x, q.y), 0.0) - radius;
}

#ifdef BUBBLE
// A triangle with a round point that stands on one side and reaches into the plate.
float Tail(vec2 p) {
    bool isLying = _BubbleSide == 1.0 || _BubbleSide == 3.0;
    vec2 own = isLying ? p : p.yx;
    vec2 extent = isLying ? size : size.yx;
    float outwards = _BubbleSide == 1.0 || _BubbleSide == 2.0 ? 1.0 : -1.0;
    vec2 radii = _BubbleSide == 1.0   ? _Radius.xy
                 : _BubbleSide == 2.0 ? _Radius.zy
                 : _BubbleSide == 3.0 ? _Radius.wz
                                      : _Radius.wx;
    float room = max(extent.x - radii.x - radii.y, 0.0);
    float centre = -extent.x * 0.5 + radii.x + _BubblePosition * room;
    vec2 q = vec2(own.x - centre, own.y * outwards - extent.y * 0.5);
    vec2 tip = vec2(_BubblePointOffset, max(_BubbleHeight - _BubblePointRadius, 1.0));
    float halfBase = _BubbleWidth * 0.5, deep = -min(extent.y * 0.5, halfBase);
    vec2 left = vec2(-halfBase, 0.0), right = vec2(halfBase, 0.0);
    vec2 leftWay = normalize(tip - left), rightWay = normalize(tip - right);
    float beyond = max(dot(q - left, vec2(-leftWay.y, leftWay.x)), dot(q - right, vec2(rightWay.y, -rightWay.x)));
    float sides = max(beyond - _BubblePointRadius * 0.5, deep - q.y);
    return max(sides, q.y > tip.y ? length(q - tip) - _BubblePointRadius : -1e5);
}
#endif

float Plate(vec2 p, vec4 inset) {
    float distance = Body(p, inset);
#ifdef BUBBLE
    // The tail ends at the line that it snaps to: what lies deeper has none.
    if (_BubbleSnapLine < 2.0 || inset == vec4(0.0) || (_BubbleSnapLine == 3.0 && inset == _Outline))
        distance = min(distance, Tail(p) + max(max(inset.x, inset.y), max(inset.z, inset.w)));
#endif
    return distance;
}

// The same for a plate whose distance is known already: where all its edges are equally thick,
// its shapes lie within each other at equal distances.
float Inset(vec2 p, float outer, vec4 inset) {
#ifdef EVEN
    return outer + inset.x;
#else
    return Plate(p, inset);
#endif
}

#ifdef PATTERN
// A picture lies in an atlas: it is repeated by hand, with the slope of the whole way.
vec4 Repeated(sampler2D atlas, vec4 area, vec2 place) {
    return textureGrad(atlas, area.xy + fract(place) * area.zw, dFdx(place) * area.zw, dFdy(place) * area.zw);
}

vec4 Pattern(vec2 p) {
    float angle = _PatternRot + _PatternSpinSpeed * _Time, c = cos(angle), s = sin(angle);
    vec2 place = mat2(c, s, -s, c) * p / max(_PatternPixels.xy, 1.0) * _PatternST.xy + _PatternST.zw;
    place += _PatternScrollSpeed.xy * _Time;
#ifdef USE_DISTORT
    vec2 wave = at * _DistortST.xy + _DistortST.zw + _DistortScrollSpeed.xy * _Time;
    place += (Repeated(_DistortTex, _DistortArea, wave).rg - 0.5) * _DistortStrength;
#endif
    return Premultiplied(Repeated(_MainTex, _PatternArea, place) * _PatternColor);
}
#endif

vec4 Fill() {
#ifndef GRADIENT
    return Premultiplied(_FillColor);
#else
    float along = dot(at, _GradientParams.xy);
    float share = clamp((along - 0.5 - _GradientParams.z) / _GradientParams.w + 0.5, 0.0, 1.0);
    return Premultiplied(mix(_GradientFrom, _GradientTo, share));
#endif
}

#ifdef CORE
// The middle of a plate, where nothing but its fill is seen.
void main() { result = Fill() * tint; }
#else

#ifdef FRAME
vec4 Frame(vec2 p) {
#ifndef FRAME_COLORS
    return Premultiplied(_FrameColor);
#else
    float around = atan(p.x / size.x, p.y / size.y) / 6.2831853 + 0.5;
    float place = _FrameColorMode == 2.0 ? around * _FrameTextureTiling : around;
    vec2 within = vec2(fract(place + _FrameGradientOffset), 0.5);
    return Premultiplied(textureLod(_FrameGradientTex, _FrameGradientArea.xy + within * _FrameGradientArea.zw, 0.0));
#endif
}
#endif

#ifdef BEVEL
// Light on a slope that leads down to an edge, from the given angle and height.
vec4 Bevel(float distance, vec2 slope, float depth, float width, float soften, vec2 light, vec2 strength) {
    float reach = max(width, 0.001), band = 1.0 - smoothstep(reach, reach + soften + pixel, -distance);
    vec2 towards = vec2(cos(radians(light.x)), sin(radians(light.x)));
    float lit = dot(slope, towards) * cos(radians(light.y)) * min(depth * 0.01, 2.0) * band;
    return lit > 0.0 ? vec4(lit * strength.x) : vec4(0.0, 0.0, 0.0, -lit * strength.y);
}
#endif

#ifdef SHINE
float Shine(vec2 p, float region) {
    float c = cos(_ShineRotation), s = sin(_ShineRotation);
    float reach = 0.5 * (abs(c) * size.x + abs(s) * size.y), width = max(_ShineWidth, 0.001);
    float beyond = width + reach * _ShineOffset * 0.01;
    float away = abs(c * p.x + s * p.y - mix(-reach - beyond, reach + beyond, _ShineProgress)) / (width * 0.5);
    return (1.0 - smoothstep(1.0 - _ShineSoftness, 1.0 + pixel / width, away)) * region;
}

// Whether the shine touches a part of the plate: outline 1, highlight 2, shadow 4, frame 8, fill 16.
float Shines(float part) { return mod(floor(_ShineExcludeMask / part), 2.0) == 0.0 ? 1.0 : 0.0; }
#endif

void main() {
    vec2 p = (at - 0.5) * size;
    pixel = max(fwidth(p.x), fwidth(p.y)) + 1e-5;
    float outer = Plate(p, vec4(0.0));
    float outerCover = Cover(outer);

    vec4 faceInset = _Outline;
    float inner = Inset(p, outer, _Outline), innerCover = Cover(inner);
    float face = inner, faceCover = innerCover;
#ifdef FRAME
    if (_FrameOverlay == 0.0) faceInset += _FrameThickness;
    float ring = Inset(p, outer, _Outline + _FrameThickness), ringCover = Cover(ring);
    if (_FrameOverlay == 0.0) {
        face = ring;
        faceCover = ringCover;
    }
#endif
#ifdef BANDS
    float belowLight = Cover(Body(p + vec2(0.0, _HighlightH), faceInset));
    float aboveDark = Cover(Body(p - vec2(0.0, _ShadowH), faceInset));
#else
    float belowLight = 1.0, aboveDark = 1.0;
#endif
#ifdef BUBBLE
    // A tail of the fill breaks through the bands. Any other one takes the colours that lie beside it.
    if (_BubbleSnapLine == 0.0) {
        float tail = Cover(Tail(p) + max(max(faceInset.x, faceInset.y), max(faceInset.z, faceInset.w)));
        belowLight = max(belowLight, tail);
        aboveDark = max(aboveDark, tail);
    } else if (Body(p, faceInset) > 0.0) {
        belowLight = Cover(_HighlightH - max(size.y * 0.5 - faceInset.y - p.y, pixel));
        aboveDark = Cover(_ShadowH - max(size.y * 0.5 - faceInset.w + p.y, pixel));
    }
#endif

    vec4 surface = Fill();
#ifdef PATTERN
    vec4 pattern = Pattern(p);
    if (_PatternFillOnly > 0.0) surface = Over(surface, pattern * surface.a);
#endif
#ifdef BEVEL
    vec2 slope = normalize(vec2(dFdx(face), dFdy(face)) + 1e-6);
    if (_BevelFillEnabled > 0.0)
        surface = Over(surface, Bevel(face, slope, _BevelFillDepth, _BevelFillSize, _BevelFillSoften,
                                      vec2(_BevelFillAngle, _BevelFillAltitude), vec2(_BevelFillHighlight, _BevelFillShadow)));
#endif
#ifdef BANDS
    surface = mix(Premultiplied(_HighlightColor), surface, belowLight);
    surface = mix(Premultiplied(_ShadowColor), surface, aboveDark);
#endif
#ifdef PATTERN
    if (_PatternFillOnly == 0.0) surface = Over(surface, pattern * surface.a);
#endif
#ifdef INNER_SHADOW
    vec2 towards = vec2(cos(radians(_InnerShadowAng)), sin(radians(_InnerShadowAng)));
    float hollow = Plate(p + towards * _InnerShadowDist, faceInset);
    float gloom = smoothstep(-_InnerShadowSize, -_InnerShadowSize * _InnerShadowChoke + 0.001, hollow);
    surface = Over(surface, Premultiplied(_InnerShadowColor) * gloom * surface.a);
#endif

#ifdef SHINE
    float shineRegion = mix(Shines(2.0), mix(Shines(4.0), Shines(16.0), aboveDark), belowLight);
#endif
    vec4 plate = surface;
#ifdef FRAME
    vec4 frame = Frame(p);
#ifdef BEVEL
    if (_BevelFrameEnabled > 0.0) {
        float middle = min(-inner, ring);
        frame = Over(frame, Bevel(-middle, slope, _BevelFrameDepth, _BevelFrameSize, _BevelFrameSoften,
                                  vec2(_BevelFrameAngle, _BevelFrameAltitude), vec2(_BevelFrameHighlight, _BevelFrameShadow)));
    }
#endif
    plate = mix(_FrameOverlay > 0.0 ? Over(surface, frame) : frame, surface, ringCover);
#ifdef SHINE
    shineRegion = mix(Shines(8.0), shineRegion, ringCover);
#endif
#endif
    plate = mix(Premultiplied(_OutlineColor), plate, innerCover);
#ifdef SHINE
    shineRegion = mix(Shines(1.0), shineRegion, innerCover);
    vec4 light = _ShineColor;
#ifdef SHINE_PICTURE
    light *= texture(_ShineTex, _ShineArea.xy + clamp(at, 0.0, 1.0) * _ShineArea.zw);
#endif
    plate = Over(plate, Premultiplied(light) * Shine(p, shineRegion) * plate.a);
#endif
    plate *= outerCover;

    vec4 behind = vec4(0.0);
#ifdef GLOW
    float fade = clamp(1.0 - max(outer, 0.0) / max(_GlowSize, 0.001), 0.0, 1.0);
    behind = Premultiplied(_GlowColor) * fade * fade;
    if (_GlowOutlineEnabled > 0.0) behind = Over(behind, Premultiplied(_GlowOutlineColor) * Cover(outer - _GlowOutlineThickness));
#endif
#ifdef DROP_SHADOW
    float away = Plate(p - _DropShadowOffset.xy, vec4(0.0)) - _DropShadowSpread;
    float dark = 1.0 - smoothstep(-_DropShadowBlur - pixel * 0.5, _DropShadowBlur + pixel * 0.5, away);
    vec4 shadow = Premultiplied(_DropShadowColor) * dark;
    if (_DropShadowInFront > 0.0)
        plate = Over(plate, shadow * plate.a);
    else
        behind = Over(shadow, behind);
#endif
    vec4 whole = Over(behind, plate);
#ifdef MASKING
    if (mod(floor(_MaskingExclude / 2.0), 2.0) == 1.0) whole *= mix(1.0, belowLight, innerCover);
    if (mod(floor(_MaskingExclude / 4.0), 2.0) == 1.0) whole *= mix(1.0, aboveDark, innerCover);
#endif
#ifdef DEBUG_PARTS
    float parts[7] = float[7](outerCover, innerCover, outerCover - innerCover, faceCover * (1.0 - belowLight),
                              faceCover * (1.0 - aboveDark),
                              innerCover - Cover(Inset(p, outer, _Outline + _FrameThickness)),
                              behind.a * (1.0 - outerCover));
    whole = vec4(vec3(parts[int(_DebugMode) - 1]), 1.0);
#endif
    result = vec4(whole.rgb / max(whole.a, 1e-4), whole.a) * tint;
}
#endif
#endif
