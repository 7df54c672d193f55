// One colour over the whole picture.
shader "Extern/LayerEffect/SolidColorAlpha"
queue Overlay + 2
blend Alpha
cull Off
depth Off
property _Color color 0 0 0 1
vertex
    void main() { gl_Position = ToClip(a_position); }
fragment
    void main() { o_color = _Color; }
