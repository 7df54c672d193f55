// Eyes and mouth from one cell of a sheet, laid on a head. They take no shade, and so stay easy to read.
shader "Extern/Toon/Toony-Face"
queue AlphaTest
blend Alpha
depth Test
property _MainTex texture clear
property _Color color 1 1 1 1
property _ColorFactor float 0
property _GlobalTint color 1 1 1 1
vertex
    void main() {
        v_uv = Tiled_MainTex(a_uv);
        ToClip(a_position);
        gl_Position = u_worldToClip * vec4(v_world + normalize(u_cameraPosition.xyz - v_world) * 0.012, 1.0);
    }
fragment
    void main() {
        vec4 picture = texture(_MainTex, v_uv, -0.5);
        vec3 color = picture.rgb * mix(vec3(1.0), _Color.rgb, _ColorFactor) * _GlobalTint.rgb;
        o_color = vec4(Fogged(color), picture.a);
    }
