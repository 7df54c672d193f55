// A round light on a quad or a particle.
shader "Stage/Glow"
queue Transparent
blend Add
cull Off
depth Test
property _Color color 1 1 1 1
vertex
    void main() {
        v_uv = a_uv;
        v_color = a_color * _Color;
        gl_Position = ToClip(a_position);
    }
fragment
    void main() {
        float near = max(1.0 - 2.0 * distance(v_uv, vec2(0.5)), 0.0);
        o_color = vec4(v_color.rgb, v_color.a * near * near);
    }
