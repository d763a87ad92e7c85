/*
 * Loads, releases and places the land picture by the player's distance from the edge of the scene,
 * measured in radii of the minimap.
 */
using Engine.Interface;

namespace Veyra.Play.Map;

/// <summary>Shows the land around the scene. Its picture is only loaded near the edge of the scene.</summary>
public sealed partial class MiniMapWidget
{
    readonly Element landImage = new() { Picking = Picking.Ignore };
    readonly LandLayer land;
    string? landAddress;

    public MiniMapWidget() => land = new LandLayer(landImage);

    void UpdateLand(Vector2 place, float turn)
    {
        var size = new Vector2(MapManager.MapWidth, MapManager.MapHeight) * curScale;
        var toEdge = Vector2.Min(place, size - place);
        var nearest = MathF.Min(toEdge.X, toEdge.Y) / legendMaskRadius;
        // Between 1.2 and 2 nothing changes, so walking to and fro doesn't load repeatedly.
        if (nearest > 2)
            land.Release();
        else if (nearest < 1.2f)
            land.Load(landAddress).Forget();
        if (land.Size == default)
            return;
        var around = land.Size * curScale;
        (landImage.Style.Width, landImage.Style.Height) = (around.X, around.Y);
        // Both pictures share their middle: land of 3000 around 1000 shifts the player's place by
        // 1000.
        Place(landImage, place + (around - size) / 2, turn);
    }
}
