// A rippling shimmer on a character, in one colour inside and another at its rim.
shader "Extern/Toon/Toony-EntryEffectOnly"
queue Transparent
blend Add
depth Test
property _NoiseTex texture gray
property _EffectTex texture white
property _TintColorIn color 0.3 0.5 1 0.4
property _TintColorOut color 1 1 1 1
property _RimRange float 0.5
property _DistortSpeed float 1
property _DistortX float 0.1
property _DistortY float 0.1
property _TileScaleU float 1
property _TileScaleV float 1
property _Fade float 1
vertex
    void main() {
        v_color = a_color;
        v_normal = NormalToWorld(a_normal);
        ToClip(a_position);
        v_uv = (u_worldToView * vec4(v_world, 1.0)).xy * vec2(_TileScaleU, _TileScaleV);
        gl_Position = u_worldToClip * vec4(v_world + v_normal * 0.004, 1.0);
    }
fragment
    void main() {
        vec2 ripple = texture(_NoiseTex, fract(v_uv - u_time.x * _DistortSpeed)).rg * 2.0 - 1.0;
        vec4 pattern = texture(_EffectTex, fract(v_uv + ripple * vec2(_DistortX, _DistortY)));
        float facing = dot(normalize(v_normal), normalize(u_cameraPosition.xyz - v_world));
        vec4 color = pattern * mix(_TintColorOut, _TintColorIn, smoothstep(0.0, max(_RimRange, 0.001), facing));
        o_color = vec4(color.rgb, color.a * _Fade * v_color.a);
    }
