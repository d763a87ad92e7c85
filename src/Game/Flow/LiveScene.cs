using Engine;
using Engine.Assets;

namespace Veyra.Gameplay.Flow;

/// Templates that are shown whole, and anew when their files are edited while the game runs.
public static class LiveScene
{
    static readonly Dictionary<string, SceneObject?> shown = [];

    static LiveScene() => AssetStore.Changed += static address =>
    {
        if (shown.ContainsKey(address))
            Show(address).Forget();
    };

    public static async Task Show(string address)
    {
        shown.GetValueOrDefault(address).Alive()?.Destroy();
        shown[address] = await AssetStore.Default.InstantiateAsync(address);
    }
}
