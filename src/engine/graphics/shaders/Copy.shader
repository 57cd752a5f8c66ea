R"(// One texture over the whole target.
uniform sampler2D _Source;
#pragma include "Fill"
#pragma fragment
void main() { outColour = texture(_Source, uv); }
)"
