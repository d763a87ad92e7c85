namespace Engine.Drawing;

/// Cuts a piece of the interface at an edge with round corners. Box is in pixels of the screen, left, top, right and
/// bottom, before it is turned about its middle, in radians. Without a radius it cuts nothing.
public readonly record struct RoundClip(Vector4 Box, float Radius, float Turn = 0);
