using Engine.Assets;
using Veyra.Config;

namespace PicturesTests;

/// Shows the sample city as the game streams it.
public abstract class CityPicture : PictureTest
{
    protected virtual Daylight Light => Daylight.Noon;

    /// From bottom to top, in degrees.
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

    /// Seconds after which waves and clouds stand as they are shown, however long loading took.
    const double Start = 2;

    /// Returns when all of it that is to be seen from here is there.
    internal static void Open(Vector3 place)
    {
        var opened = OpenCity(place);
        while (!opened.IsCompleted)
            Stage.Step();
        opened.GetAwaiter().GetResult();
        for (double left; (left = Start - Time.Now) > 1e-4;)
            Stage.Step(Math.Min(left, 0.25));
    }

    static async Task OpenCity(Vector3 place)
    {
        Define.projectType = EProjectType.Bundle;
        await EventManager.CreateInstance();
        await LoaderManager.CreateInstance();
        ConfigCenter.Init();
        await SceneManager.CreateInstance();
        await SceneManager.Arrive(1, place, Veyra.Protocol.SceneTypeEnumProto.City, waitAllLoaded: true);
    }
}
