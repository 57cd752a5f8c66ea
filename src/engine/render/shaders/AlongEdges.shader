R"(// Takes the steps out of a coarse picture's edges: colours run along them.
#pragma include "Fill"
uniform sampler2D _Source;
uniform vec4 _TargetSize;  // pixels; one over them
#pragma fragment
void main() {
    ivec2 place = ivec2(uv * _TargetSize.xy), low = max(place - 1, 0), high = min(place + 1, ivec2(_TargetSize.xy) - 1);
    vec4 corners[4] = vec4[4](texelFetch(_Source, low, 0), texelFetch(_Source, ivec2(high.x, low.y), 0),
                              texelFetch(_Source, ivec2(low.x, high.y), 0), texelFetch(_Source, high, 0));
    const vec4 brightness = vec4(0.3, 0.59, 0.11, 0.0);
    float a = dot(corners[0], brightness), b = dot(corners[1], brightness), c = dot(corners[2], brightness),
          d = dot(corners[3], brightness);
    vec2 along = vec2(c + d - a - b, a + c - b - d);
    along /= min(abs(along.x), abs(along.y)) + (a + b + c + d) * 0.03 + 0.004;
    along = clamp(along, -2.0, 2.0) * _TargetSize.zw;
    vec4 own = texelFetch(_Source, place, 0), one = texture(_Source, uv + along), other = texture(_Source, uv - along);
    // Where both differ from it the same way it is a corner, or a fine thing: those stay.
    outColour = own + ((one + other) * 0.5 - clamp(own, min(one, other), max(one, other))) * 0.6;
}
)"
