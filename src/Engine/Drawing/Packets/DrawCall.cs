namespace Engine.Drawing;

/// Copies of one part of a mesh with one material.
struct DrawCall
{
    internal Mesh Mesh;
    internal int Part;

    /// Index into the packet's materials.
    internal int Material;

    /// The renderer's own values, laid over those of the material.
    internal ValueRange Values;

    internal int FirstInstance;
    internal int InstanceCount;
}
