// A picture that adds its light to the whole view, as strong as _Power.
shader "Extern/LayerEffect/DiffuseEmissive"
queue Overlay
blend Add
cull Off
depth Off
property _MainTex texture white
property _Color color 1 1 1 1
property _Power float 1
vertex
    void main() {
        v_uv = Tiled_MainTex(1.0 - a_uv); // the quad shows its back
        gl_Position = ToClip(a_position);
    }
fragment
    void main() { o_color = texture(_MainTex, v_uv) * vec4(_Color.rgb, _Color.a * _Power); }
