R"(#pragma include "Decals"
#pragma fragment
void main() { outColour = vec4(1.0); }
)"
