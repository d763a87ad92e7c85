using Engine.Drawing;

namespace Engine.Interface;

/// A letter in its place: a piece of the atlas, so many pixels from the corner of its text.
readonly record struct Letter(Texture Texture, Vector4 Source, Vector2 Place);
