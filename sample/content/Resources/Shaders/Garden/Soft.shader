// Lit like clay: light reaches a little around the corner, and what lies in the shade is tinted instead of dark.
shader "Garden/Soft"
property _Color color 1 1 1 1
property _ShadeColor color 0.6 0.66 0.74 1
property _RimColor color 1 0.97 0.82 1
property _Rim float 0.25
vertex
    void main() {
        v_normal = NormalToWorld(a_normal);
        gl_Position = ToClip(a_position);
    }
fragment
    void main() {
        vec3 normal = normalize(v_normal);
        float light = smoothstep(0.2, 0.95, dot(normal, u_toLight.xyz) * 0.5 + 0.5);
        float rim = pow(1.0 - max(dot(normal, normalize(u_cameraPosition.xyz - v_world)), 0.0), 3.0) * _Rim;
        vec3 color = _Color.rgb * mix(_ShadeColor.rgb, u_lightColor.rgb, light);
        o_color = vec4(mix(color, _RimColor.rgb, rim), 1.0);
    }
