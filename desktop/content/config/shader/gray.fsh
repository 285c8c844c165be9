// A picture in shades of grey, as bright to the eye as in colour: what is locked or not owned.
precision mediump float;
uniform sampler2D picture;
varying vec4 tint;
varying vec2 spot;

void main() {
    vec4 c = texture2D(picture, spot) * tint;
    gl_FragColor = vec4(vec3(dot(c.rgb, vec3(0.299, 0.587, 0.114))), c.a);
}
