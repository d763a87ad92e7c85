using Engine.Assets;
using Engine.Interface;

namespace Veyra.Play.Map;

/// <summary>Shows the picture of the land around the scene in an element of a map.</summary>
public sealed class LandLayer(Element element)
{
    AssetHandle? loaded;

    /// <summary>Size of the land in map units. Zero while its picture isn't loaded.</summary>
    public Vector2 Size { get; private set; }

    /// <summary>Loads and shows the picture, unless it is already loading. Does nothing without an address.</summary>
    public async Task Load(string? address)
    {
        if (loaded != null || address == null)
            return;
        var loading = LoaderManager.LoadAssetAsyncHandle<MapLand>(address);
        loaded = loading;
        await loading;
        if (loaded != loading || loading.Get<MapLand>() is not { Picture: { } picture } land)
            return;
        Size = land.Size / MapManager.MapScale;
        element.Style.BackgroundImage = new TexturePicture(picture);
    }

    public void Release()
    {
        if (loaded == null)
            return;
        loaded.Release();
        loaded = null;
        Size = default;
        element.Style.BackgroundImage = null;
    }
}
