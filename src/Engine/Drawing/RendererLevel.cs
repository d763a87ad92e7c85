namespace Engine.Drawing;

/// <summary>The renderers that a LevelGroup shows up to a distance in metres.</summary>
public readonly record struct RendererLevel(float Until, MeshRenderer[] Renderers);
