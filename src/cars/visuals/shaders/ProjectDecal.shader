R"(// What a projector throws onto a point of the car: its box, its picture, its options.
#pragma blend premultiplied
uniform mat4 _PaintProjector_VertexToUv;
uniform sampler2D _PaintProjector_Texture = clear;
uniform vec4 _PaintProjector_Color = 1 1 1 1;
uniform vec4 _PaintProjector_MirrorCutThroughInvert;
uniform vec4 _PaintProjector_Scale = 1 1 1 0;
uniform vec4 _PaintProjector_SdfMirrorCorrectionSideSign;  // distances, corrected, side
uniform mat4 _PaintProjector_WorldToMirrorPlane;
uniform mat4 _PaintProjector_MirrorPlaneToWorld;
#pragma include "Decals"
#pragma fragment
// The picture at a point of the car, clear beyond the box. It is turned back where it must read and is seen from behind.
// Asked for everywhere, also where nobody needs it: graphics cards choose its level of detail, and how soft its edge is,
// by the pixels beside.
vec4 pictureAt(vec3 at, bool isTurned) {
    vec3 box = (_PaintProjector_VertexToUv * vec4(at, 1.0)).xyz;
    vec2 uv = vec2(box.x + 0.5, 0.5 - box.y), right = dFdx(uv), down = dFdy(uv);
    if (isTurned && _PaintProjector_SdfMirrorCorrectionSideSign.y > 0.5) uv.x = 1.0 - uv.x;
    vec4 picture = textureGrad(_PaintProjector_Texture, uv, right, down);
    if (_PaintProjector_SdfMirrorCorrectionSideSign.x > 0.5) {
        float soft = max(fwidth(picture.r) * 0.75, 0.004);
        picture = vec4(vec3(1.0), smoothstep(0.5 - soft, 0.5 + soft, picture.r));
    }
    if (_PaintProjector_MirrorCutThroughInvert.z > 0.5) picture.a = 1.0 - picture.a;
    return any(greaterThan(abs(box), vec3(0.5))) ? vec4(0.0) : picture;
}

// Coverage and colour of one throw, of the picture or of its mirror image. What it only grazes, like a door below the
// roof, would get long streaks: there it paints only what goes on well beyond the car's edge, so that bands go over it
// and figures end. Round nose and tail everything goes on.
vec4 thrown(vec3 at, vec3 towards, bool isMirrored) {
    vec3 ahead = vec3(_PaintProjector_VertexToUv[0].z, _PaintProjector_VertexToUv[1].z, _PaintProjector_VertexToUv[2].z);
    vec3 way = normalize(ahead), side = normalize(towards);
    float away = dot(side, way);
    bool isTurned = isMirrored != away > 0.0;
    vec4 picture = pictureAt(at, isTurned);
    if (_PaintProjector_MirrorCutThroughInvert.y > 0.5) return picture;
    // In metres: pictures on doors often stand higher than the bonnet, those on the roof are hardly wider than the car.
    vec3 across = side - way * away, beyond = across / max(length(across), 0.001) * mix(0.5, 0.2, abs(way.y));
    float goesOn = pictureAt(at + beyond, isTurned).a;
    if (away > 0.02) return vec4(0.0);
    if (away < -0.3) return picture;
    float isGrazed = smoothstep(-0.3, -0.2, away) * (1.0 - smoothstep(0.5, 0.7, abs(side.z)));
    picture.a *= 1.0 - isGrazed * (1.0 - goesOn);
    return picture;
}

vec4 projected() {
    vec4 picture = thrown(point, facing, false);
    if (_PaintProjector_MirrorCutThroughInvert.x > 0.5) {
        vec3 across = (_PaintProjector_WorldToMirrorPlane * vec4(point, 1.0)).xyz;
        vec3 flipped = (_PaintProjector_MirrorPlaneToWorld * vec4(-across.x, across.yz, 1.0)).xyz;
        vec3 turned = mat3(_PaintProjector_WorldToMirrorPlane) * facing;
        turned = mat3(_PaintProjector_MirrorPlaneToWorld) * vec3(-turned.x, turned.yz);
        vec4 other = thrown(flipped, turned, true);
        if (other.a > picture.a) picture = other;
    }
    return picture * vec4(sqrt(_PaintProjector_Color.rgb), _PaintProjector_Color.a);
}
)"
