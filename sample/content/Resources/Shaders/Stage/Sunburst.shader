// Rays that turn around a bright middle, on a quad. They cover what lies behind them.
shader "Stage/Sunburst"
queue Transparent
blend Alpha
cull Off
depth Test
property _Color color 1 1 1 1
vertex
    void main() {
        v_uv = a_uv;
        gl_Position = ToClip(a_position);
    }
fragment
    void main() {
        vec2 way = v_uv * 2.0 - 1.0;
        float far = length(way);
        float ray = smoothstep(-0.08, 0.08, sin(atan(way.y, way.x) * 12.0 + u_time.x * 2.5));
        vec3 color = mix(_Color.rgb * mix(_Color.rgb * 0.5 + 0.45, vec3(1.0), ray), vec3(1.0), 0.22 * ray + 0.75 * smoothstep(0.34, 0.0, far));
        o_color = vec4(color, _Color.a * smoothstep(1.0, 0.55 + 0.15 * ray, far));
    }
