// A picture over the whole view that burns away, first where _BurnMap is dark. At a _Burn of 1 nothing is left.
shader "Extern/LayerEffect/DissolveDiffuse"
queue Overlay + 1
blend Alpha
cull Off
depth Off
property _MainTex texture black
property _BurnMap texture gray
property _BurnColor color 1 0.6 0.2 1
property _LineWidth float 0.08
property _Burn float 0
vertex
    void main() {
        v_uv = Tiled_MainTex(1.0 - a_uv); // the quad shows its back
        gl_Position = ToClip(a_position);
    }
fragment
    void main() {
        float width = max(_LineWidth, 0.001);
        // Four samples even out the steps of the map's bytes, which would show along the edge.
        vec3 near = vec3(0.7, -0.7, 0.0) / float(textureSize(_BurnMap, 0).x);
        float height = texture(_BurnMap, v_uv + near.xx).r + texture(_BurnMap, v_uv + near.xy).r +
                       texture(_BurnMap, v_uv + near.yx).r + texture(_BurnMap, v_uv + near.yy).r;
        float left = height / 4.0 + width - _Burn * (1.0 + width);
        vec4 picture = texture(_MainTex, v_uv);
        vec3 ember = mix(vec3(1.0, 0.98, 0.85), _BurnColor.rgb, smoothstep(0.0, 0.4 * width, left));
        vec3 color = mix(ember, picture.rgb, smoothstep(0.5 * width, width, left));
        o_color = vec4(color, picture.a * smoothstep(0.0, 0.15 * width, left));
    }
