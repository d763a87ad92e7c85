namespace PicturesTests;

/// <summary>Two rooms under an open sky. One takes its soft light from a texture, with a dark corner and the glow of a red wall.</summary>
public class BakedLight : PictureTest
{
    const int Size = 32;

    protected override float Seconds => 1.2f;

    protected override void Build()
    {
        ShowGround();
        LookFrom(new Vector3(0, 4.5f, -5.4f), new Vector3(0, 0.3f, 0));
        var light = new Texture(Size, Size, Bake());
        var directions = new Texture(1, 1, [128, 255, 128, 128]);
        foreach (var x in (float[])[-2.2f, 2.2f])
        {
            var floor = Show(new MeshBuilder().AddQuad(new Vector3(-2, 0, -2), new Vector3(-2, 0, 2), new Vector3(2, 0, 2),
                new Vector3(2, 0, -2), Color32.Rgb(0xF6ECD9)).ToMesh(), new Vector3(x, 0.02f, 0));
            Show(MeshBuilder.Box(new Vector3(0.1f, 1.5f, 4), Color32.Rgb(0xF0573F)), new Vector3(x - 2, 0.75f, 0));
            Show(MeshBuilder.Box(new Vector3(4, 1.5f, 0.1f), Color32.Rgb(0xF6ECD9)), new Vector3(x, 0.75f, 2));
            var controller = floor.Object.Add<HLODCustomLightmapController>();
            controller.enableCustomLightmap = x > 0;
            controller.SetCustomLightmapTexture(light);
            controller.SetCustomLightmapDirTexture(directions);
        }
    }

    /// <summary>Makes the light texture: the red wall is on the left, the dark corner at the upper edge.</summary>
    static byte[] Bake()
    {
        var pixels = new byte[Size * Size * 4];
        for (var i = 0; i < Size * Size; i++)
        {
            var fromRed = (i % Size + 0.5f) / Size;
            var fromDark = 1 - (i / Size + 0.5f) / Size;
            var open = MathF.Sqrt(MathF.Min(fromDark * 1.6f, 1) * (0.35f + 0.65f * MathF.Min(fromRed * 2, 1)));
            var red = MathF.Max(1 - fromRed * 2, 0);
            (pixels[i * 4], pixels[i * 4 + 1], pixels[i * 4 + 2], pixels[i * 4 + 3]) =
                ((byte)(255 * MathF.Min(open + red * 0.4f, 1)), (byte)(255 * open * (1 - red * 0.25f)),
                    (byte)(255 * open * (1 - red * 0.3f)), 255);
        }
        return pixels;
    }
}
