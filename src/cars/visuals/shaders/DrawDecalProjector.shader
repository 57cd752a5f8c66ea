R"(#pragma include "ProjectDecal"
#pragma fragment
void main() {
    vec4 picture = projected();
    outColour = vec4(picture.rgb * picture.a, picture.a);
}
)"
