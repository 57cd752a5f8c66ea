R"(#pragma include "ProjectDecal"
#pragma blend multiply
#pragma fragment
void main() { outColour = vec4(1.0 - projected().a); }
)"
