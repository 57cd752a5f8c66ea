R"(// All that the interface draws without a material of its own.
#pragma include "Interface"
#pragma fragment
void main() { outColour = Drawn(); }
)"
