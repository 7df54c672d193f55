// The line around scenery: softer than that of the characters, who are to stand out.
shader "Extern/Toon/Toony-OutlineOnly"
queue Geometry + 10
cull Front
property _OutlineWidth float 0.013
vertex
    void main() {
        v_color = vec4((a_color.rgb * a_color.rgb * 0.6 + 0.14) * u_ambient.rgb * vec3(1.1, 0.85, 0.8), 1.0);
        float width = _OutlineWidth * a_color.a * clamp(ToClip(a_position).w * 0.11, 1.0, 2.6);
        vec3 back = normalize(v_world - u_cameraPosition.xyz) * width * 1.5;
        gl_Position = u_worldToClip * vec4(v_world + NormalToWorld(a_normal) * width + back, 1.0);
    }
fragment
    void main() { o_color = vec4(Fogged(v_color.rgb), 1.0); }
