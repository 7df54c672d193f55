// A blade's trail along the upper rim of a quad. The texture's alpha tells its width, and the offset moves it along.
shader "Effect/Sweep"
queue Transparent
blend Alpha
cull Off
depth Test
property _MainTex texture white
property _Color color 1 1 1 1
vertex
    void main() {
        v_secondUv = a_uv * 2.0 - 1.0;
        v_uv = Tiled_MainTex(vec2(0.0));
        gl_Position = ToClip(a_position);
    }
fragment
    void main() {
        float along = clamp(atan(v_secondUv.x, v_secondUv.y) / 3.6 + 0.5, 0.0, 1.0);
        float width = texture(_MainTex, vec2(along + v_uv.x, 0.5)).a * sin(along * 3.1416) * 0.5;
        float inward = (0.97 - length(v_secondUv)) / max(width, 0.0001);
        float alpha = smoothstep(0.0, 0.06, inward) * smoothstep(1.0, 0.65, inward) * step(0.01, width);
        o_color = vec4(mix(vec3(1.0), _Color.rgb, smoothstep(0.3, 0.5, inward)), alpha * _Color.a);
    }
