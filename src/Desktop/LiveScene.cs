using Engine.Animation;
using Engine.Assets;
using Engine.Drawing;
using Veyra.Play.Workshop.Grounds;

namespace Veyra.Desktop;

/// <summary>
/// Shows a single template and reloads it when its files are edited. Plays its timeline, if it has one. A template that is nothing but a
/// camera looks at the city.
/// </summary>
static class LiveScene
{
    static SceneObject? shown;

    internal static async Task Show(string address)
    {
        TimelinePreview.IsNeeded = true;
        await ShowOnce(address);
        AssetStore.Changed += changed =>
        {
            if (changed == address)
                ShowOnce(address).Forget();
        };
        if (shown?.Get<Camera>() is { } camera)
            await CityGround.Open(camera.Transform.Position);
    }

    static async Task ShowOnce(string address)
    {
        shown.Alive()?.Destroy();
        shown = await AssetStore.Default.InstantiateAsync(address);
        if (shown == null)
            return;
        shown.Get<TimelinePlayer>()?.Play();
        var cameras = new List<Camera>();
        shown.GetAllInChildren(cameras);
        if (!cameras.Exists(static camera => camera.Object.Tag == "MainCamera"))
            CirclingCamera.Show(shown);
    }
}
