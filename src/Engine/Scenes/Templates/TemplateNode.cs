using Engine.Assets;

namespace Engine;

/// One object of a template.
sealed class TemplateNode
{
    internal required string Name { get; init; }

    /// Its place in the template's list, and that of its parent; -1 for the root.
    internal required int Index { get; init; }

    internal required int Parent { get; init; }

    internal string Tag { get; set; } = "";

    /// Null for that of the parent.
    internal int? Layer { get; set; }

    internal bool IsActive { get; set; } = true;

    internal Vector3 Position { get; set; }

    internal Quaternion Rotation { get; set; } = Quaternion.Identity;

    internal Vector3 Scale { get; set; } = Vector3.One;

    internal List<TemplateComponent> Components { get; } = [];
}
