namespace Engine.Drawing;

/// Pieces of the interface that follow each other and share a texture: one draw. The version is that of the target then.
readonly record struct InterfaceRun(Texture Texture, RenderTarget? Target, int Version, int First, int Count);
