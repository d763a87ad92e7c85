namespace Engine.Drawing;

/// <summary>Draws copies of one part of a mesh with one material, or a range of quads.</summary>
struct DrawCall
{
    /// <summary>Null for quads. FirstInstance and InstanceCount then refer to the packet's quads.</summary>
    internal Mesh? Mesh;
    internal int Part;

    /// <summary>Index into the packet's materials.</summary>
    internal int Material;

    /// <summary>The renderer's own values, which take precedence over those of the material.</summary>
    internal ValueRange Values;

    internal int FirstInstance;
    internal int InstanceCount;
}
