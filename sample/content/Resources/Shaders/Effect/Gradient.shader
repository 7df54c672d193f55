// From one colour at the bottom to another at the top, with a pale hem.
shader "Effect/Gradient"
property _BeginColor color 1 0 0 1
property _EndColor color 1 1 1 1
vertex
    void main() {
        v_uv = a_uv;
        gl_Position = ToClip(a_position);
    }
fragment
    void main() {
        vec2 edge = min(v_uv, 1.0 - v_uv) * vec2(1.0, 3.0);
        o_color = mix(vec4(1.0, 0.95, 0.82, 1.0), mix(_BeginColor, _EndColor, v_uv.y), step(0.07, min(edge.x, edge.y)));
    }
