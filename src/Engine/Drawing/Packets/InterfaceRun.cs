namespace Engine.Drawing;

/// Pieces of the interface that follow each other and share a texture: one draw.
readonly record struct InterfaceRun(Texture Texture, RenderTarget? Target, int First, int Count);
