R"(// One texture over the whole target.
#pragma include "Fill"
uniform sampler2D _Source;
#pragma fragment
void main() { outColour = texture(_Source, uv); }
)"
