// A picture that appears in the order in which its gradient grows from black to white.
#pragma include "Interface"
uniform sampler2D _Gradient;
uniform float _Progress;
uniform float _EdgeSmoothing = 0.005;
#pragma fragment
void main() {
    outColour = Drawn();
    // Nothing shows at 0 and everything at 1.
    float soft = max(_EdgeSmoothing, 0.0001), turn = texture(_Gradient, place).r;
    outColour.a *= smoothstep(turn, turn + soft, _Progress * (1.0 + soft));
}
