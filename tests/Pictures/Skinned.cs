/*
 * Bends one shared tube mesh by a different amount on each of four poles. MakePole builds the tube
 * with its bone weights and offsets, and Build gives each pole its own palette and a chain of
 * three bones. Bone positions here and the offsets in the mesh must agree, or even the unbent pole
 * would be distorted.
 */
namespace PicturesTests;

/// <summary>A cloth pole that is bent by three bones and coloured by a palette, beside its rest pose.</summary>
public class Skinned : PictureTest
{
    protected override void Build()
    {
        ShowGround();
        LookFrom(new Vector3(1, 2, -6), new Vector3(0, 1.4f, 0));
        var mesh = MakePole();
        for (var i = 0; i < 4; i++)
        {
            var pole = Show(mesh, new Vector3(i * 1.5f - 2.2f, 0, 0));
            pole.Palette = [Color32.Rgb(new[] { 0xF0573F, 0x3F8F8C, 0xE6B85C, 0x8E7CC3 }[i]), Color32.Rgb(0xFFF8EA)];
            var parent = pole.Transform;
            pole.Bones = new Transform[3];
            for (var bone = 0; bone < 3; bone++)
            {
                parent = pole.Bones[bone] = new SceneObject("bone", parent).Transform;
                // Pole 0 gets no angle and stays in its rest pose. Each bone is a child of the one
                // before, so angles add up: on pole 3 the bones turn by 0, -36 and -72, which
                // leaves the top at -108.
                parent.SetLocalPose(new Vector3(0, bone == 0 ? 0 : 1, 0), Angles.ToRotation(new Vector3(0, 0, bone * i * -12)));
            }
        }
    }

    static MeshData MakePole()
    {
        const int rings = 24, sides = 16;
        var vertices = new List<Vertex>();
        var weights = new List<BoneWeights>();
        var indices = new List<uint>();
        for (var ring = 0; ring <= rings; ring++)
            for (var side = 0; side <= sides; side++)
            {
                // The last side repeats the position of the first, so a ring has 17 vertices and
                // the index steps below use sides + 1.
                var (sin, cos) = MathF.SinCos(MathF.Tau * side / sides);
                var height = ring * 3f / rings;
                vertices.Add(new Vertex
                {
                    Position = new Vector3(cos * 0.3f, height, sin * 0.3f),
                    Normal = new Vector3(cos, 0, sin),
                    Color = new Color32(255, 255, 255),
                    Surface = new Surface(SurfaceKind.Matte, (byte)(1 + ring / 4 % 2)),
                });
                var lower = (byte)Math.Min((int)height, 2);
                // Bone shares add up to 255. At height 1.75, bone 1 gets 192 and bone 2 gets 63.
                // From height 2 on, both entries name bone 2.
                var share = (byte)(Math.Clamp(height - lower - 0.5f, 0, 0.5f) * 255);
                weights.Add(new BoneWeights(lower, (byte)Math.Min(lower + 1, 2), 0, 0, (byte)(255 - share), share, 0, 0));
                if (ring == rings || side == sides)
                    continue;
                var at = (uint)vertices.Count - 1;
                indices.AddRange([at, at + sides + 1, at + sides + 2, at, at + sides + 2, at + 1]);
            }
        // Each offset undoes its bone's height at rest: 0, 1 and 2.
        return new MeshData
        {
            Vertices = [.. vertices],
            Indices = [.. indices],
            Weights = [.. weights],
            BoneOffsets = [Matrix4x4.Identity, Matrix4x4.CreateTranslation(0, -1, 0), Matrix4x4.CreateTranslation(0, -2, 0)],
        };
    }
}
