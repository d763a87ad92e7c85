/*
 * Sets up a dusk scene at 19.5 hours with one scene object for each effect: two particle emitters,
 * a line, a sprite and a row of placed halos. Each object gets one component whose values are set
 * here, and none depends on another, so each can be changed alone.
 */
namespace PicturesTests;

/// <summary>Smoke, sparks, a ribbon, a sign, and lamps with their glow at dusk.</summary>
public class Effects : PictureTest
{
    protected override float Seconds => 2;

    protected override void Build()
    {
        Graphics.Daylight = Daylight.At(19.5f);
        ShowGround();

        var smoke = new SceneObject("smoke").Add<Particles>();
        // A pitch of -90 degrees points the emitter straight up. The sparks below use -80 and lean
        // a little.
        smoke.Transform.SetPose(new Vector3(-2, 0, 0), Angles.ToRotation(new Vector3(-90, 0, 0)));
        smoke.Lift = 0.3f;
        smoke.EndSize = 1.2f;
        smoke.StartColor = new Color32(210, 205, 200, 160);
        // The end colour has an alpha of 0, so the smoke fades out instead of vanishing at once.
        smoke.EndColor = new Color32(240, 240, 240, 0);

        var sparks = new SceneObject("sparks").Add<Particles>();
        sparks.Transform.SetPose(new Vector3(-0.5f, 0.2f, 0), Angles.ToRotation(new Vector3(-80, 0, 0)));
        sparks.Material = Material.Spark;
        sparks.Rate = 80;
        sparks.Speed = new Vector2(3, 4);
        sparks.Spread = 25;
        // A negative lift pulls the sparks down, while the smoke's positive one carries it up.
        sparks.Lift = -6;
        sparks.StartSize = 0.12f;
        sparks.EndSize = 0.04f;
        sparks.StartColor = Color32.Rgb(0xFFD070);
        sparks.EndColor = Color32.Rgb(0xF0573F).WithAlpha(0);
        sparks.Glow = 255;

        var line = new SceneObject("line").Add<Line>();
        // 25 points, 0.12 m apart, run from x = 0 to 2.88 and swing between 0.15 and 0.65 m in
        // height.
        for (var i = 0; i <= 24; i++)
            line.Points.Add(new Vector3(i * 0.12f, 0.4f + MathF.Sin(i * 0.5f) * 0.25f, 1));
        line.Width = 0.1f;
        line.Start = Color32.Rgb(0x3F8F8C);
        line.End = Color32.Rgb(0xE6B85C);

        var sign = new SceneObject("sign").Add<Sprite>();
        sign.Transform.Position = new Vector3(1.6f, 1.5f, 0);
        sign.Size = new Vector2(1.6f, 0.8f);
        // Two by two pixels with four bytes each need exactly 16 numbers.
        sign.Texture = new Texture(2, 2, [255, 90, 60, 255, 255, 240, 200, 255, 60, 140, 140, 255, 230, 180, 90, 255]) { IsSharp = true };

        var lamps = new SceneObject("lamps").Add<Placements>();
        lamps.Levels = [new MeshLevel(Mesh.Square)];
        lamps.Material = Material.Halo;
        lamps.Shadows = ShadowMode.None;
        for (var i = 0; i < 6; i++)
            lamps.Add(new Placement(new Vector3(3, 2.5f, i * 8), scale: 2) with { First = Color32.Rgb(0xFFC878) });
    }
}
