namespace Engine.Drawing;

/// <summary>How a mesh follows a skeleton: not at all, by the bones of this frame, or by a baked pose.</summary>
enum Skin { None, Bones, Baked }
