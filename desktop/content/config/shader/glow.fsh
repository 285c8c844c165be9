// A picture with a glowing rim. The rim is as wide as u_radius thousandths of the texture, begins where
// the picture is thinner than u_threshold, and shines with u_ctime (0 to 1).
precision mediump float;
uniform sampler2D picture;
uniform vec4 u_outlineColor;
uniform float u_ctime;
uniform float u_threshold;
uniform float u_radius;
varying vec4 tint;
varying vec2 spot;

void main() {
    vec4 c = texture2D(picture, spot) * tint;
    float r = u_radius * 0.001;
    float around = 0.0;
    for (int i = 0; i < 12; ++i) {
        float turn = float(i) * 0.5235988;
        around += texture2D(picture, spot + r * vec2(cos(turn), sin(turn))).a;
    }
    around = min(around / 6.0, 1.0);
    float rim = around * (1.0 - min(c.a / max(u_threshold, 0.001), 1.0)) * u_ctime * tint.a;
    gl_FragColor = c + vec4(u_outlineColor.rgb * u_outlineColor.a, u_outlineColor.a) * rim * (1.0 - c.a);
}
