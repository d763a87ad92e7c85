using Engine.Assets;

namespace Engine;

/// <summary>One object of a template.</summary>
sealed class TemplateNode
{
    internal required string Name { get; init; }

    /// <summary>Index in the template's list of objects. <see cref="Parent"/> is the index of the parent, or -1 for the root.</summary>
    internal required int Index { get; init; }

    internal required int Parent { get; init; }

    internal string Tag { get; set; } = "";

    /// <summary>Layer of the object; null takes the layer of the parent.</summary>
    internal int? Layer { get; set; }

    internal bool IsActive { get; set; } = true;

    internal Vector3 Position { get; set; }

    internal Quaternion Rotation { get; set; } = Quaternion.Identity;

    internal Vector3 Scale { get; set; } = Vector3.One;

    internal List<TemplateComponent> Components { get; } = [];
}
