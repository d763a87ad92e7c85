/*
 * Lights four boxes at night, each with a coloured lamp of short range, and adds a white-box-free
 * headlight that reaches further and is limited by an angle.
 */
namespace PicturesTests;

/// <summary>Headlights and coloured lamps on the ground and on things at night.</summary>
public class Lamps : PictureTest
{
    protected override void Build()
    {
        Graphics.Daylight = Daylight.Night;
        ShowGround();
        int[] colors = [0xF0573F, 0x3F8F8C, 0xE6B85C, 0x8E7CC3];
        for (var i = 0; i < 4; i++)
        {
            // The boxes stand at x = -3, -1, 1 and 3 with their front at z = 1.7, so each lamp at
            // z = 1 is 0.7 m before its box.
            Show(MeshBuilder.Box(new Vector3(0.6f, 1.4f, 0.6f), Color32.Rgb(0xF6ECD9)), new Vector3(i * 2 - 3, 0.7f, 2));
            var lamp = new SceneObject("lamp").Add<Lamp>();
            lamp.Transform.Position = new Vector3(i * 2 - 3, 0.8f, 1);
            lamp.Color = Color32.Rgb(colors[i]);
            lamp.Range = 3;
            lamp.Strength = 3;
        }
        var headlight = new SceneObject("headlight").Add<Lamp>();
        headlight.Transform.SetPose(new Vector3(4, 0.7f, -4), Angles.ToRotation(new Vector3(0, -60, 0)));
        headlight.Range = 14;
        headlight.Angle = 50;
        headlight.Strength = 4;
    }
}
