using Engine.Drawing;

namespace Engine.Interface;

/// <summary>A glyph as an area of the atlas, with its position in pixels relative to the corner of the text.</summary>
readonly record struct Letter(Texture Texture, Vector4 Source, Vector2 Place);
