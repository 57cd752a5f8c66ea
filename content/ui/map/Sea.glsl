// Four steps from the shore into the dark.
#pragma include "Interface"
uniform sampler2D _Shore1 = white;  // distance from land, white: 600 metres
uniform sampler2D _Shore2 = white;
uniform vec4 _Area1 = 0 0 1 1;  // where each picture lies: its corner and size
uniform vec4 _Area2 = 0 0 1 1;
#pragma fragment
float Distance(sampler2D shore, vec4 area) {
    vec2 at = (place - area.xy) / area.zw;
    return texture(shore, vec2(at.x, 1.0 - at.y)).r * 600.0;
}

void main() {
    // Where two shores are equally near, the water between them counts as shallower.
    const float Reach = 90.0;
    float from = -Reach * log(exp(-Distance(_Shore1, _Area1) / Reach) + exp(-Distance(_Shore2, _Area2) / Reach));
    vec3 tint = vec3(0.027, 0.047, 0.114);
    tint = mix(vec3(0.043, 0.075, 0.188), tint, smoothstep(510.0, 560.0, from));
    tint = mix(vec3(0.063, 0.102, 0.263), tint, smoothstep(320.0, 360.0, from));
    tint = mix(vec3(0.086, 0.137, 0.341), tint, smoothstep(172.0, 196.0, from));
    tint = mix(vec3(0.118, 0.184, 0.431), tint, smoothstep(62.0, 80.0, from));
    outColour = vec4(tint, 1.0) * colour;
}
