namespace Engine.Drawing;

/// What a LevelGroup shows up to this distance in metres.
public readonly record struct RendererLevel(float Until, MeshRenderer[] Renderers);
