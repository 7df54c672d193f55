// Letters in two colours: the lower one up to the height _Min, the upper one from _Max on.
shader "GUI/Text Shader Gradient"
queue Transparent
blend Alpha
cull Off
depth Test
property _MainTex texture black
property _Color color 1 1 1 1
property _TopColor color 1 1 1 1
property _BottomColor color 1 0 0 1
property _Min float -0.5
property _Max float 0.5
property _Ratio float 2
vertex
    void main() {
        v_uv = a_uv;
        v_secondUv = a_position.xy * _Ratio / 100.0;
        gl_Position = ToClip(a_position);
    }
fragment
    void main() {
        // The distance field of the glyphs: 12 texels from 0 to 1, positive inside.
        float texels = max(max(length(dFdx(v_uv)), length(dFdy(v_uv))), 0.0001);
        float inside = (texture(_MainTex, v_uv / vec2(textureSize(_MainTex, 0))).r - 0.5) * 12.0;
        vec4 color = mix(_BottomColor, _TopColor, smoothstep(_Min, _Max, v_secondUv.y)) * _Color;
        o_color = vec4(color.rgb, color.a * clamp(inside / texels + 0.5, 0.0, 1.0));
    }
