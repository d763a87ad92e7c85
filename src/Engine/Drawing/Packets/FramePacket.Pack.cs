/*
 * Copies materials, palettes, bones and instances into the packet's lists and returns their
 * indices. Materials and renderers remember the frame number of their last packing, so a second
 * request in the same frame reuses the result. Clear must run before each frame is collected: it
 * takes a new number, which makes older indices invalid.
 */
namespace Engine.Drawing;

public sealed partial class FramePacket
{
    /// <summary>
    /// Shared by all packets, so that an index stored for one is not taken for an index into
    /// another.
    /// </summary>
    static int frames;

    int frame;

    internal int Use(Material material)
    {
        if (material.Packed.Frame != frame)
        {
            material.Packed = (frame, Materials.Count);
            Materials.Add(new MaterialUse(material, Copy(material.Values)));
        }
        return material.Packed.Index;
    }

    /// <summary>Returns the index of a material's first palette colour.</summary>
    internal int PaletteOf(Material material)
    {
        if (material.Palette.Length == 0)
            return 0;
        if (material.PackedPalette.Frame != frame)
        {
            material.PackedPalette = (frame, Colors.Count);
            Colors.AddRange(material.Palette);
        }
        return material.PackedPalette.First;
    }

    /// <summary>Returns the renderer's instance. It is calculated once per frame and shared by all cameras.</summary>
    internal Instance Pack(MeshRenderer renderer)
    {
        if (renderer.PackedFrame == frame)
            return renderer.Packed;
        renderer.PackedFrame = frame;
        var firstColor = PaletteOf(renderer.Material);
        if (renderer.Palette.Length > 0)
        {
            // A palette of the renderer's own replaces that of the material.
            firstColor = Colors.Count;
            Colors.AddRange(renderer.Palette);
        }
        var firstBone = Bones.Count;
        foreach (ref readonly var matrix in renderer.Pose.AsSpan())
            Bones.Add(new BoneMatrix(matrix));
        var offsets = renderer.Mesh!.Data.BoneOffsets;
        for (var i = 0; i < renderer.Bones.Length && i < offsets.Length; i++)
            Bones.Add(new BoneMatrix(offsets[i] * renderer.Bones[i].World));
        // The bones' world matrices already place the mesh, so a second transform would move it
        // twice.
        var world = renderer.Bones.Length > 0 ? Matrix4x4.Identity : renderer.Transform.World;
        return renderer.Packed = new Instance(world, firstColor, firstBone, renderer.Seed);
    }

    internal Instance Pack(in Placement placement) => new(placement, Add(placement.First, placement.Second));

    /// <summary>
    /// With a palette, the copy's FirstColor counts from the material's first colour; otherwise its
    /// two colours are added.
    /// </summary>
    internal Instance Pack(in MovingCopy copy, Material material) =>
        new(copy, material.Palette.Length > 0 ? PaletteOf(material) + copy.FirstColor : Add(copy.First, copy.Second));

    int Add(Color32 first, Color32 second)
    {
        Colors.Add(first);
        Colors.Add(second);
        // Right after Clear the list holds 15 colours, so the first pair gets index 15.
        return Colors.Count - 2;
    }
}
