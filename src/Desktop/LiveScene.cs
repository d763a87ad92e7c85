using Engine.Assets;

namespace Veyra.Desktop;

/// One template to look at, shown anew when its files are edited.
static class LiveScene
{
    static SceneObject? shown;

    internal static async Task Show(string address)
    {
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
    }
}
