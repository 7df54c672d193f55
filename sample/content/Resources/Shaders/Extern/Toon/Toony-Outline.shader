// The line around a character: the back of a slightly larger one, in a dark shade of its own colours.
shader "Extern/Toon/Toony-Outline"
cull Front
property _OutlineWidth float 0.013
property _OutlineColor color 0.42 0.3 0.36 1
property _GlobalTint color 1 1 1 1
vertex
    void main() {
        v_color = vec4((a_color.rgb * a_color.rgb * 0.8 + 0.15) * _OutlineColor.rgb * _GlobalTint.rgb, 1.0);
        float depth = ToClip(a_position).w;
        // The line is finer up close, and up to twice as wide from afar. It steps back so that creases get none.
        float span = depth / length(vec3(u_worldToClip[0].y, u_worldToClip[1].y, u_worldToClip[2].y));
        float width = _OutlineWidth * a_color.a * min(span * 1.8, clamp(span * 0.3, 1.0, 2.0));
        vec3 back = normalize(v_world - u_cameraPosition.xyz) * width * 1.5;
        gl_Position = u_worldToClip * vec4(v_world + NormalToWorld(a_normal) * width + back, 1.0);
    }
fragment
    void main() { o_color = vec4(Fogged(v_color.rgb), 1.0); }
