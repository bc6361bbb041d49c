// The shape of a picture in one colour.
void main() { result = vec4(tint.rgb, tint.a * texture(_MainTex, uv).a); }
