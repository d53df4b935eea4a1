// The player's brightness. More of it lifts the dark and leaves white as it is, so that a bright sky isn't lost.
uniform float uExposure;
vec3 Exposed(vec3 c) { return c * uExposure / (1.0 + c * max(uExposure - 1.0, 0.0)); }
