namespace Engine.Drawing;

/// <summary>
/// Consecutive pieces of the interface that share a texture and are drawn in one call. Version is that of the target when the frame was
/// collected.
/// </summary>
readonly record struct InterfaceRun(Texture Texture, RenderTarget? Target, int Version, int First, int Count);
