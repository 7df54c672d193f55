// Particles from a grey sheet: grey takes the particle's colour, black a deeper shade of it, and white stays white.
shader "Effect/Particle"
queue Transparent
blend Premultiplied
cull Off
depth Test
property _MainTex texture white
property _Color color 1 1 1 1
// How far it is drawn in front of its place, so that a hit shows on the body that it strikes.
property _Lift float 0
// At 1 it only adds light.
property _Glow float 0
vertex
    void main() {
        v_uv = Tiled_MainTex(a_uv);
        v_color = a_color * _Color;
        gl_Position = ToClip(a_position);
        vec4 lifted = u_worldToClip * vec4(v_world + normalize(u_cameraPosition.xyz - v_world) * _Lift, 1.0);
        if (lifted.w > 0.0) gl_Position.z = max(lifted.z / lifted.w, -0.999) * gl_Position.w;
    }
fragment
    void main() {
        vec4 cell = texture(_MainTex, v_uv);
        vec3 rim = v_color.rgb * mix(v_color.rgb, vec3(1.0), 0.35) * vec3(0.72, 0.62, 0.7);
        vec3 color = mix(mix(rim, v_color.rgb, min(cell.r * 2.0, 1.0)), vec3(1.0), max(cell.r * 2.0 - 1.0, 0.0));
        float alpha = cell.a * v_color.a;
        o_color = vec4(color * alpha, alpha * (1.0 - _Glow));
    }
