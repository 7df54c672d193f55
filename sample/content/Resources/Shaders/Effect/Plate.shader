// A picture four times as wide as high, with round ends and a pale hem, in front of everything.
shader "Effect/Plate"
queue Transparent + 100
blend Alpha
cull Off
depth Off
property _MainTex texture white
vertex
    void main() {
        v_uv = a_uv;
        gl_Position = ToClip(a_position);
    }
fragment
    void main() {
        vec2 point = abs(v_uv - 0.5) * vec2(8.0, 2.0);
        float far = length(vec2(max(point.x - 3.0, 0.0), point.y));
        vec3 color = mix(texture(_MainTex, v_uv).rgb, vec3(1.0, 0.97, 0.88), smoothstep(0.84, 0.87, far));
        o_color = vec4(color, smoothstep(1.0, 0.97, far));
    }
