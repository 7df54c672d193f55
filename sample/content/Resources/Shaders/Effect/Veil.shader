// A sphere of patterned light. With _Rim it is a bubble; without, a column that thins out at its sides and its top.
shader "Effect/Veil"
queue Transparent
blend Premultiplied
depth Test
property _MainTex texture white
property _Color color 1 1 1 1
property _Rim float 0
property _Fade float 1
vertex
    void main() {
        v_uv = Tiled_MainTex(a_uv);
        v_secondUv = a_position.xy * 2.0;
        v_normal = NormalToWorld(a_normal);
        gl_Position = ToClip(a_position);
    }
fragment
    void main() {
        float facing = abs(dot(normalize(v_normal), normalize(u_cameraPosition.xyz - v_world)));
        float pattern = texture(_MainTex, v_uv).a;
        float edge = pow(1.0 - facing, 2.0);
        float bubble = pattern * (0.35 + edge) + edge * 1.3;
        float column = pattern * smoothstep(0.0, 0.45, facing) * smoothstep(0.95, 0.2, v_secondUv.y) * step(0.0, v_secondUv.y);
        float alpha = min(mix(column, bubble, _Rim) * _Color.a * _Fade, 1.0);
        o_color = vec4(mix(_Color.rgb, vec3(1.0), alpha * alpha * 0.7) * alpha, alpha * 0.8);
    }
