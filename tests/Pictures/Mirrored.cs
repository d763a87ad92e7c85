/*
 * Builds a wall with a mirror and coloured shapes before it, then reads a picture for each pair of
 * eye and quality and joins them into one sheet.
 */
using PicturesTests.Walking;

namespace PicturesTests;

/// <summary>A mirror on a wall, from two places. At settings without mirrors it shows the colours of the sky.</summary>
public class Mirrored : PictureTest
{
    protected override void Build()
    {
        ShowGround(color: 0xB98455);
        Show(MeshBuilder.Box(new Vector3(6, 3, 0.2f), Color32.Rgb(0xEBCFA4)), new Vector3(0, 1.5f, 2.1f));
        var mirror = new SceneObject("mirror").Add<MirrorCamera>();
        mirror.Size = new Vector2(1.4f, 1.9f);
        // The wall's front is at 2.1 - 0.1 = 2, so the mirror hangs 0.02 before it and isn't
        // hidden inside. The half turn makes it face the eye.
        mirror.Transform.SetPose(new Vector3(0, 1.4f, 1.98f), Angles.ToRotation(new Vector3(0, 180, 0)));
        Show(MeshBuilder.Box(new Vector3(0.4f, 1, 0.4f), Color32.Rgb(0xF0573F)), new Vector3(-0.5f, 0.5f, 0.9f));
        Show(MeshBuilder.Box(new Vector3(0.3f, 1.6f, 0.3f), Color32.Rgb(0x3F8F8C)), new Vector3(1.1f, 0.8f, 0.4f));
        Show(new MeshBuilder().AddBall(new Vector3(0, 1.6f, -0.8f), new Vector3(0.2f), Color32.Rgb(0xE6B85C)).ToMesh());
    }

    protected override Picture Take()
    {
        var moments = new List<Picture>();
        // The third view repeats the first eye at low quality, so that only the setting differs
        // between them.
        foreach (var (eye, quality) in new[] { (new Vector3(0, 1.6f, -0.9f), Quality.Medium), (new Vector3(-1.3f, 1.7f, 0), Quality.Medium),
            (new Vector3(0, 1.6f, -0.9f), Quality.Low) })
        {
            Graphics.Quality = quality;
            LookFrom(eye, new Vector3(0, 1.3f, 2));
            Stage.Run(0.3f);
            moments.Add(Graphics.Read().Resized(640, 360));
        }
        return Sheet.Of(moments, 3);
    }
}
