// A plain picture, tinted.
void main() { result = texture(_MainTex, uv) * tint; }
