using Engine.Assets;
using Veyra.Play.Workshop.Grounds;

namespace PicturesTests;

/// <summary>Base of pictures of the sample city, streamed as in the game.</summary>
public abstract class CityPicture : PictureTest
{
    protected virtual Daylight Light => Daylight.Noon;

    /// <summary>Vertical field of view in degrees.</summary>
    protected virtual float Lens => 60;

    protected override float Seconds => 1;

    protected abstract (Vector3 Eye, Vector3 Target) View { get; }

    protected override void Build()
    {
        AssetStore.Open("city", new ContentFolder(BuildContent()));
        Graphics.Daylight = Light;
        Camera.FieldOfView = Lens;
        LookFrom(View.Eye, View.Target);
        Open(View.Eye);
    }

    /// <summary>Time in seconds at which the picture is taken: waves and clouds are then the same, however long loading took.</summary>
    const double Start = 2;

    /// <summary>Opens a street corner with houses, shops, trees and lamps, for films of it.</summary>
    internal static Camera OpenCorner(int width, int height)
    {
        Stage.Open(width, height);
        var camera = new Engine.SceneObject("Camera") { Tag = "MainCamera" }.Add<Camera>();
        camera.Transform.Position = new Vector3(-169.4f, 2.4f, -227);
        camera.Transform.LookAt(new Vector3(-163, 4, -170));
        AssetStore.Open("city", new ContentFolder(BuildContent()));
        Open(camera.Transform.Position);
        return camera;
    }

    /// <summary>Opens the city and returns when all that is visible from this place has loaded.</summary>
    internal static void Open(Vector3 place)
    {
        var opened = CityGround.Open(place);
        Stage.Pass(opened);
        for (double left; (left = Start - Time.Now) > 1e-4;)
            Stage.Step(Math.Min(left, 0.25));
    }
}
