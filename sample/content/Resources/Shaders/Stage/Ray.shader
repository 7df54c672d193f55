// A rope of light that fades towards its edges and its ends. With _NoiseMag it hangs in folds, which _VOffset moves.
shader "Stage/Ray"
queue Transparent
blend Add
cull Off
depth Test
property _TintColor color 1 1 1 1
property _UpperColor color 1 1 1 1
property _NoiseMag float 0
property _StartSeed float 0
property _VOffset float 0
vertex
    void main() {
        v_uv = a_uv;
        gl_Position = ToClip(a_position);
    }
fragment
    void main() {
        float along = (v_uv.y + _VOffset + _StartSeed) * 30.0;
        float across = v_uv.x + _NoiseMag * 0.1 * sin(along * 0.7);
        float folds = 1.0 - _NoiseMag * (0.3 + 0.3 * sin(along * 5.0) * sin(along * 1.9));
        float light = smoothstep(0.1, 0.6, across) * smoothstep(0.9, 0.65, across) * smoothstep(1.0, 0.5, v_uv.y) * folds;
        o_color = vec4(mix(_UpperColor.rgb, _TintColor.rgb, smoothstep(0.25, 0.7, across)), _TintColor.a * light);
    }
