// The characters' look, as clear as _Fade says. It writes depth, which keeps the outline from showing through.
shader "Extern/Toon/Toony-BodyAlphaOnly"
queue Transparent
blend Alpha
depth TestWrite
property _Fade float 1
property _MainTex texture clear
property _Color color 1 1 1 1
property _ColorFactor float 0
property _ShadeColor color 0.86 0.8 0.87 1
property _GlobalTint color 1 1 1 1
property _GlobalViewLightDir vector 0.66 0.15 0.74 0
property _GlobalRampTex texture white
property _GlobalRampTexDiffuseIntensity float 1
property _GlobalRampTexRimIntensity float 0.5
vertex
    void main() {
        v_normal = mat3(u_worldToView) * NormalToWorld(a_normal) * vec3(1.0, 1.0, -1.0); // z towards the viewer
        v_color = a_color;
        v_uv = Tiled_MainTex(a_uv);
        gl_Position = ToClip(a_position);
    }
fragment
    void main() {
        vec4 picture = texture(_MainTex, v_uv);
        if (max(v_color.a, picture.a) < 0.5) discard; // the empty part of a face
        vec3 color = mix(v_color.rgb, picture.rgb, picture.a) * mix(vec3(1.0), _Color.rgb, _ColorFactor);

        // The light is given as the camera sees it, and is raised a little so that shade gathers below.
        vec3 normal = normalize(v_normal);
        float facing = dot(normal, normalize(_GlobalViewLightDir.xyz + vec3(0.0, 0.5, 0.1)));
        float lit = smoothstep(0.17, 0.23, facing);
        vec3 light = mix(_ShadeColor.rgb * mix(vec3(1.0), color, 0.3), vec3(1.0), lit) * (0.97 + 0.06 * facing);
        light *= texture(_GlobalRampTex, vec2(facing * 0.49 + 0.5, 0.5)).rgb;
        float rim = smoothstep(0.52, 0.6, 1.0 - normal.z) * (0.15 + 0.4 * lit) * _GlobalRampTexRimIntensity;
        color = mix(color * mix(vec3(1.0), light, _GlobalRampTexDiffuseIntensity), vec3(1.0, 0.98, 0.92), rim);
        color *= _GlobalTint.rgb;
        o_color = vec4(Fogged(color), _Fade);
    }
