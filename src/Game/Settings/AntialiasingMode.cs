/*
 * Names the ways to smooth edges; RenderQuality only asks whether it is None.
 */
namespace Veyra.Gameplay.Modules;

public enum AntialiasingMode { None, FastApproximate }
