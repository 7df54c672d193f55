// Furniture while it fades out of the way of a close-up. Vertices without alpha shine by themselves.
shader "Extern/Background/VertexLitTransparentFade"
queue Transparent
blend Alpha
property _Fade float 1
vertex
    void main() {
        v_normal = NormalToWorld(a_normal);
        v_color = a_color;
        gl_Position = ToClip(a_position);
    }
fragment
    void main() {
        float sunny = 0.3 + 0.7 * smoothstep(0.2, 0.27, dot(v_normal, vec3(0.52, 0.75, -0.41)));
        vec3 light = max(u_ambient.rgb, vec3(0.5, 0.5, 0.72)) + u_ambient.rrr * vec3(0.5, 0.38, 0.2) * sunny;
        o_color = vec4(Fogged(v_color.rgb * mix(vec3(1.05), light, v_color.a)), _Fade);
    }
