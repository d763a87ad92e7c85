namespace Engine.Drawing;

/// <summary>
/// Clips a piece of the interface to a rectangle with round corners. Box is in screen pixels: left, top, right, bottom. Turn rotates it
/// about its middle, in radians. A radius of 0 disables it.
/// </summary>
public readonly record struct RoundClip(Vector4 Box, float Radius, float Turn = 0);
