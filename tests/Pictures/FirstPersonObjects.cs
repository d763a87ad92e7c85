/*
 * Measures how wide a red box looks before, while and after CameraHelper gives it a narrower field
 * of view than the camera's 90 degrees.
 */
using Xunit;

namespace PicturesTests;

public class FirstPersonObjects
{
    /// <summary>The tangent of half of 90 degrees is 1, and that of half of 53.13 degrees 0.5, so the box looks twice as wide.</summary>
    [Fact]
    public void Objects_before_the_players_eyes_have_a_field_of_view_of_their_own()
    {
        Stage.Open(200, 200);
        var camera = new Engine.SceneObject("Camera") { Tag = "MainCamera" }.Add<Camera>();
        camera.FieldOfView = 90;
        var box = new Engine.SceneObject("hand");
        box.Transform.Position = new Vector3(0, 0, 4.5f);
        box.Add<MeshRenderer>().Mesh = new Mesh(MeshBuilder.Box(Vector3.One, Color32.Rgb(0xFF0000)));
        // The near face is 4 m away, so its half width of 0.5 m covers 0.5 / 4 of 100 pixels: 12.5
        // on each side.
        Assert.Equal(25, Width(), 2f);
        // The null in the list has to be tolerated.
        CameraHelper.SetFirstPersonObjFov(53.13f, [box, null]);
        Assert.Equal(50, Width(), 2f);
        CameraHelper.ResetFirstPersonObjFov([box]);
        Assert.Equal(25, Width(), 2f);

        static float Width()
        {
            Stage.Step(1 / 60d);
            Stage.Step(1 / 60d);
            var picture = Graphics.Read();
            // Counts the reddish pixels in row 100, the middle one.
            return Enumerable.Range(100 * 200, 200).Count(i => picture.Pixels[i * 4] > picture.Pixels[i * 4 + 2] + 60);
        }
    }
}
