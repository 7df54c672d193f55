// A picture along a rope, whole or one tile of it.
shader "Stage/Rope"
queue Transparent
blend Alpha
cull Off
depth Test
property _MainTex texture white
property _TintColor color 1 1 1 1
property _UOffset float 0
property _VOffset float 0
property _UTiling float 0
property _VTiling float 0
vertex
    void main() {
        vec2 tile = _UTiling == 0.0 ? vec2(1.0) : vec2(_UTiling, _VTiling);
        v_uv = Tiled_MainTex(a_uv) * tile + vec2(_UOffset, _VOffset);
        gl_Position = ToClip(a_position);
    }
fragment
    void main() { o_color = texture(_MainTex, v_uv) * _TintColor; }
