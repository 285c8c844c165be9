// A picture as a projection: bluish, with fine lines across the screen.
precision mediump float;
uniform sampler2D picture;
varying vec4 tint;
varying vec2 spot;

void main() {
    vec4 c = texture2D(picture, spot) * tint;
    float line = 0.75 + 0.25 * sin(gl_FragCoord.y * 1.5);
    gl_FragColor = vec4(c.rgb * vec3(0.55, 0.85, 1.0) * line, c.a * line);
}
