namespace Engine.Drawing;

/// <summary>
/// How a material is blended with the picture behind it. All but None are drawn after the opaque surfaces, farthest first.
/// </summary>
public enum Blend { None, Alpha, Add }
