namespace Engine.Drawing;

/// <summary>A lamp with a shadow map. Place holds its position and range, Light its colour and the strength of its shadows.</summary>
readonly record struct LampTile(Matrix4x4 View, Range Casters, Vector4 Place, Vector4 Light);
