// The inside of a ball around a place. It is drawn after all that is solid, where nothing else is.
shader "Stage/Sky"
queue Geometry + 100
cull Front
depth Test
property _Horizon color 1 1 1 1
property _Zenith color 0 0 1 1
property _Stars float 0
vertex
    void main() { gl_Position = ToClip(a_position); }
fragment
    void main() {
        // Places are seen from above, where their skyline lies well below the true horizon.
        vec3 way = normalize(v_world - u_cameraPosition.xyz);
        vec3 color = mix(_Horizon.rgb, _Zenith.rgb, smoothstep(-0.24, 0.05, way.y));
        vec2 cell = floor(way.xy * 45.0);
        vec2 chance = fract(sin(vec2(dot(cell, vec2(12.9, 78.2)), dot(cell, vec2(39.3, 11.1)))) * 437.5);
        float star = smoothstep(0.1 * chance.x, 0.0, distance(fract(way.xy * 45.0), 0.15 + 0.7 * chance.yx));
        o_color = vec4(color + _Stars * star * (1.2 + 0.5 * sin(u_time.x * 2.0 + chance.y * 40.0)), 1.0);
    }
