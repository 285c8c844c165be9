// The vertex side of every program here: corners in points, colour times its alpha, place in the picture.
attribute vec2 position;
attribute vec4 color;
attribute vec2 place;
uniform mat3 toScreen;
varying vec4 tint;
varying vec2 spot;

void main() {
    gl_Position = vec4((toScreen * vec3(position, 1.0)).xy, 0.0, 1.0);
    tint = color;
    spot = place;
}
