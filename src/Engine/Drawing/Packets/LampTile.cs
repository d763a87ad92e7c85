namespace Engine.Drawing;

/// A lamp with shadows: its map, its place and range, and its light with the strength of its shadows.
readonly record struct LampTile(Matrix4x4 View, Range Casters, Vector4 Place, Vector4 Light);
