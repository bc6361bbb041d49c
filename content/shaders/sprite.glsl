// A plain picture, tinted. Where a processor draws, it copies one that isn't tinted several times as fast.
void main() {
#ifdef UNTINTED
    result = texture(_MainTex, uv);
#else
    result = texture(_MainTex, uv) * tint;
#endif
}
