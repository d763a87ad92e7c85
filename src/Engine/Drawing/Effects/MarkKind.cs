namespace Engine.Drawing;

/// <summary>The kinds of marks on surfaces. Mark.glsl uses their numbers.</summary>
public enum MarkKind : byte { BulletHole, Scorch, Blood, Paint }
