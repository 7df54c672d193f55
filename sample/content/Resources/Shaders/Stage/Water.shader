// Water, or ice without _Waves, laid on the ground. The alpha of _Marks tells how far the shore is.
shader "Stage/Water"
queue AlphaTest
blend Alpha
depth Test
property _Marks texture clear
property _Shallows color 1 1 1 1
property _Depths color 1 1 1 1
property _Waves float 1
property _ReflectionTexture texture gray
property _GlobalGyRotation vector 0 0 0 0
vertex
    void main() {
        v_uv = a_uv;
        v_secondUv = LightmapUv(a_secondUv);
        gl_Position = ToClip(a_position);
    }
fragment
    void main() {
        float time = u_time.x * _Waves;
        float offshore = (texture(_Marks, v_uv).a - 0.2) * 4.0;
        vec2 at = v_world.xz + _GlobalGyRotation.xy;
        float swell = sin(at.x * 1.7 + time * 0.9);
        float lapped = offshore + _Waves * 0.06 * swell;
        vec3 color = mix(_Shallows.rgb, _Depths.rgb, smoothstep(0.0, 2.6, offshore));

        // The mirror's own ground is grey, which changes nothing.
        vec2 wobble = vec2(sin(at.y * 11.0 + time * 2.0) * 0.004 * _Waves, 0.0);
        vec3 mirrored = texture(_ReflectionTexture, gl_FragCoord.xy * u_targetSize.zw + wobble).rgb;
        float isThere = min(distance(mirrored, vec3(0.5)) * 7.0, 1.0);

        float ripple = sin(at.y * 3.3 + swell * 0.7 + time * 0.5) * sin(at.x * 1.3 + at.y * 1.9 - time * 0.4);
        float streak = sin((at.x - at.y * 0.6) * 2.1) * sin((at.x - at.y * 0.6) * 0.9 + 1.0);
        float glint = mix(smoothstep(0.55, 0.57, streak) * 0.3, smoothstep(0.93, 0.95, ripple) * 0.45, _Waves);
        float foam = smoothstep(0.16, 0.13, lapped) + _Waves * 0.5 * smoothstep(0.06, 0.04, abs(lapped - 0.5 - 0.1 * sin(time)));
        color = mix(color, vec3(1.0), max(foam * 0.9, glint)) * (u_ambient.rgb + Lightmap(v_secondUv));
        o_color = vec4(Fogged(mix(color, mirrored, (0.34 + 0.2 * _Waves) * isThere)), smoothstep(0.0, 0.025, lapped));
    }
