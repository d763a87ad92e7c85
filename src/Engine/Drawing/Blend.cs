namespace Engine.Drawing;

/// How a material joins what is already drawn. All but None are drawn after the solid things, the farthest first.
public enum Blend { None, Alpha, Add }
