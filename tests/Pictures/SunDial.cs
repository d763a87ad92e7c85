/*
 * Checks that the shadow of a pole wanders as the day goes by. The test renders the scene from
 * above for one hour of the day after another, and MiddleOfDark reduces each picture to one point,
 * which must differ from the last.
 */
using Xunit;

namespace PicturesTests;

public class SunDial
{
    /// <summary>Goes through the day in minutes of play. In each minute the sun moves by six degrees.</summary>
    [Fact]
    public void The_shadow_of_a_pole_moves_every_minute()
    {
        Stage.Open(320, 180);
        var camera = new SceneObject("Camera") { Tag = "MainCamera" }.Add<Camera>();
        camera.Transform.Position = new Vector3(0, 14, -1);
        camera.Transform.LookAt(Vector3.Zero);
        Show(MeshBuilder.Box(new Vector3(40, 0.1f, 40), Color32.Rgb(0xD6C5AC)), -0.05f);
        Show(MeshBuilder.Box(new Vector3(0.3f, 3, 0.3f), Color32.Rgb(0x3A3F4B)), 1.5f);
        var before = Vector2.Zero;
        // A day of 24 hours in 60 minutes of play makes 0.4 hours a step, from six in the morning
        // to six in the evening.
        for (var hour = 6f; hour < 18; hour += 24 / 60f)
        {
            // The light stays the same all day, so that only shadows change.
            Graphics.Daylight = Daylight.Noon with { SunDirection = Daylight.At(hour).SunDirection };
            Stage.Pass(0.5f);
            var now = MiddleOfDark(Graphics.Read());
            Assert.True(Vector2.Distance(before, now) > 0.5f, $"{hour:0.0}: the shadow stays at {now}.");
            before = now;
        }
    }

    static void Show(MeshData mesh, float height)
    {
        var renderer = new SceneObject("thing").Add<MeshRenderer>();
        renderer.Mesh = new Mesh(mesh);
        renderer.Transform.Position = new Vector3(0, height, 0);
    }

    /// <summary>
    /// Averages the positions of all pixels darker than 93 % of the brightest. The pole counts as
    /// well, but stays where it is.
    /// </summary>
    static Vector2 MiddleOfDark(Picture picture)
    {
        var (sum, count, brightest) = (Vector2.Zero, 0, 0);
        for (var i = 0; i < picture.Pixels.Length; i += 4)
            brightest = Math.Max(brightest, picture.Pixels[i]);
        for (var i = 0; i < picture.Pixels.Length; i += 4)
            if (picture.Pixels[i] < brightest * 0.93f)
            {
                // Four bytes make a pixel: at a width of 320, byte 1288 is pixel 322, in column 2
                // of row 1.
                sum += new Vector2(i / 4 % picture.Width, i / 4 / picture.Width);
                count++;
            }
        // An eighth of the bytes is half of the pixels. The lower limit also keeps the division
        // below from dividing by zero.
        Assert.True(count > 20 && count < picture.Pixels.Length / 8, "The pole has no clear shadow.");
        return sum / count;
    }
}
