// A place's ground. Red, green and blue of _Marks tell how deep a point lies in a patch, a path and a stone.
shader "Stage/Ground"
queue Geometry + 50
property _Marks texture black
property _PatchColor color 1 1 1 1
property _PathColor color 1 1 1 1
property _StoneColor color 1 1 1 1
vertex
    void main() {
        v_color = a_color;
        v_uv = a_uv;
        v_secondUv = LightmapUv(a_secondUv);
        gl_Position = ToClip(a_position);
    }
fragment
    void main() {
        vec3 depth = texture(_Marks, v_uv).rgb - 0.5;
        float sharpness = 420.0 * gl_FragCoord.w;
        vec3 inside = clamp(depth * sharpness + 0.5, 0.0, 1.0);
        vec3 rim = clamp((depth + vec3(0.0, 0.13, 0.06)) * sharpness + 0.5, 0.0, 1.0);
        vec3 color = mix(v_color.rgb, _PatchColor.rgb, inside.r * 0.8);
        color = mix(color * mix(vec3(1.0), color * 0.3 + 0.66, rim.g), _PathColor.rgb + inside.r * 0.022, inside.g);
        color = mix(color * mix(vec3(1.0), color * 0.3 + 0.67, rim.b), _StoneColor.rgb, inside.b);
        o_color = vec4(Fogged(color * (u_ambient.rgb + Lightmap(v_secondUv))), 1.0);
    }
