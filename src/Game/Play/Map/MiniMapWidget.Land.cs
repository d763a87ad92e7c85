using Engine.Assets;
using Engine.Interface;

namespace Veyra.Play.Map;

/// <summary>Shows the land around the scene. Its picture is only loaded near the edge of the scene.</summary>
public sealed partial class MiniMapWidget
{
    readonly Element landLayer = new() { Picking = Picking.Ignore };
    string? landAddress;
    AssetHandle? land;
    Vector2 landSize;

    void UpdateLand(Vector2 place, float turn)
    {
        var size = new Vector2(MapManager.MapWidth, MapManager.MapHeight) * curScale;
        var toEdge = Vector2.Min(place, size - place);
        var nearest = MathF.Min(toEdge.X, toEdge.Y) / legendMaskRadius;
        if (nearest > 2)
            ForgetLand();
        else if (nearest < 1.2f && land == null && landAddress != null)
            LoadLand(landAddress).Forget();
        if (landSize == default)
            return;
        var around = landSize * curScale;
        (landLayer.Style.Width, landLayer.Style.Height) = (around.X, around.Y);
        Place(landLayer, place + (around - size) / 2, turn);
    }

    async Task LoadLand(string address)
    {
        var loading = LoaderManager.LoadAssetAsyncHandle<MapLand>(address);
        land = loading;
        await loading;
        if (land != loading || loading.Get<MapLand>() is not { Picture: { } picture } around)
            return;
        landSize = around.Size / MapManager.MapScale;
        landLayer.Style.BackgroundImage = new TexturePicture(picture);
    }

    void ForgetLand()
    {
        if (land == null)
            return;
        land.Release();
        land = null;
        landSize = default;
        landLayer.Style.BackgroundImage = null;
    }
}
