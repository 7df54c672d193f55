// A glow around a character, through which a pattern drifts.
shader "Extern/Toon/Toony-Outline_EffectOnly"
queue Transparent
blend Add
cull Front
depth Test
property _ShineTex texture white
property _OutlineColor color 1 0.9 0.4 1
property _OutlineWidth float 0.05
property _USpeed float 0
property _VSpeed float 0
property _Fade float 1
vertex
    void main() {
        v_color = a_color;
        ToClip(a_position);
        v_uv = (u_worldToView * vec4(v_world, 1.0)).xy + vec2(_USpeed, _VSpeed) * u_time.x;
        gl_Position = u_worldToClip * vec4(v_world + NormalToWorld(a_normal) * _OutlineWidth, 1.0);
    }
fragment
    void main() {
        vec4 color = texture(_ShineTex, fract(v_uv)) * _OutlineColor;
        o_color = vec4(color.rgb, color.a * _Fade * v_color.a);
    }
