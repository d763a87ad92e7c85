namespace Engine.Drawing;

/// A piece of a painted texture over the 3D picture. Texture colours are multiplied by their alpha beforehand.
/// Source is in texels: x, y, width, height. Place takes the source's own size, from its upper left corner, to pixels
/// of the screen, from the upper left corner. Clip cuts on the screen: left, top, right, bottom; without one, zero.
public readonly record struct InterfaceQuad(Texture Texture, Vector4 Source, Matrix3x2 Place, float Opacity = 1, Vector4 Clip = default);
