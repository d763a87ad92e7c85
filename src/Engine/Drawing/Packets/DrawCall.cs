namespace Engine.Drawing;

/// Copies of one part of a mesh with one material, or a run of the packet's quads.
struct DrawCall
{
    /// Null for quads; the instances below are then quads.
    internal Mesh? Mesh;
    internal int Part;

    /// Index into the packet's materials.
    internal int Material;

    /// The renderer's own values, laid over those of the material.
    internal ValueRange Values;

    internal int FirstInstance;
    internal int InstanceCount;
}
