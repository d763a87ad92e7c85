namespace PicturesTests;

/// Smoke, sparks, a ribbon, a sign, and lamps with their glow at dusk.
public class Effects : PictureTest
{
    protected override float Seconds => 2;

    protected override void Build()
    {
        Graphics.Daylight = Daylight.At(19.5f);
        ShowGround();

        var smoke = new SceneObject("smoke").Add<Particles>();
        smoke.Transform.SetPose(new Vector3(-2, 0, 0), Angles.ToRotation(new Vector3(-90, 0, 0)));
        (smoke.Lift, smoke.EndSize, smoke.StartColor, smoke.EndColor) = (0.3f, 1.2f, new Color32(210, 205, 200, 160), new Color32(240, 240, 240, 0));

        var sparks = new SceneObject("sparks").Add<Particles>();
        sparks.Transform.SetPose(new Vector3(-0.5f, 0.2f, 0), Angles.ToRotation(new Vector3(-80, 0, 0)));
        (sparks.Material, sparks.Rate, sparks.Speed, sparks.Spread, sparks.Lift) = (Material.Spark, 80, new Vector2(3, 4), 25, -6);
        (sparks.StartSize, sparks.EndSize, sparks.StartColor, sparks.EndColor, sparks.Glow) = (0.12f, 0.04f, Color32.Rgb(0xFFD070), Color32.Rgb(0xF0573F).WithAlpha(0), 255);

        var line = new SceneObject("line").Add<Line>();
        for (var i = 0; i <= 24; i++)
            line.Points.Add(new Vector3(i * 0.12f, 0.4f + MathF.Sin(i * 0.5f) * 0.25f, 1));
        (line.Width, line.Start, line.End) = (0.1f, Color32.Rgb(0x3F8F8C), Color32.Rgb(0xE6B85C));

        var sign = new SceneObject("sign").Add<Sprite>();
        sign.Transform.Position = new Vector3(1.6f, 1.5f, 0);
        (sign.Size, sign.Texture) = (new Vector2(1.6f, 0.8f), new Texture(2, 2, [255, 90, 60, 255, 255, 240, 200, 255, 60, 140, 140, 255, 230, 180, 90, 255]) { IsSharp = true });

        var lamps = new SceneObject("lamps").Add<Placements>();
        (lamps.Levels, lamps.Material, lamps.Shadows) = ([new MeshLevel(Mesh.Square)], Material.Halo, ShadowMode.None);
        for (var i = 0; i < 6; i++)
            lamps.Add(new Placement(new Vector3(3, 2.5f, i * 8), scale: 2) with { First = Color32.Rgb(0xFFC878) });
    }
}
