// A soft round shadow on a quad.
shader "Stage/Shade"
queue Transparent
blend Alpha
cull Off
depth Test
vertex
    void main() {
        v_uv = a_uv;
        gl_Position = ToClip(a_position);
    }
fragment
    void main() {
        o_color = vec4(0.1, 0.25, 0.3, 0.26 * smoothstep(0.5, 0.3, distance(v_uv, vec2(0.5))));
    }
