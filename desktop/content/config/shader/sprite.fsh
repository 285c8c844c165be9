// A picture in its own colours.
precision mediump float;
uniform sampler2D picture;
varying vec4 tint;
varying vec2 spot;

void main() {
    gl_FragColor = texture2D(picture, spot) * tint;
}
