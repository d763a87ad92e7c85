using Engine.Animation;
using Engine.Assets;

namespace Veyra.Desktop;

/// <summary>Shows a single template and reloads it when its files are edited. Plays its timeline, if it has one.</summary>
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
    }

    static async Task ShowOnce(string address)
    {
        shown.Alive()?.Destroy();
        shown = await AssetStore.Default.InstantiateAsync(address);
        shown?.Get<TimelinePlayer>()?.Play();
    }
}
