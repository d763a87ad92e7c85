namespace Engine.Drawing;

/// What was left on a surface. The shader knows them by number.
public enum MarkKind : byte { BulletHole, Scorch, Blood, Paint }
