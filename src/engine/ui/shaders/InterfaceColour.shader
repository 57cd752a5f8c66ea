R"(// Large areas of colour alone.
#pragma include "Interface"
#pragma fragment
void main() { outColour = colour; }
)"
