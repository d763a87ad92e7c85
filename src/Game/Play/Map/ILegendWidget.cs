using Engine.Interface;

namespace Veyra.Play.Map;

/// <summary>Shows a mark on a map. Moving the map only moves the widget's root, which needs no new layout.</summary>
public interface ILegendWidget
{
    /// <summary>Size on the minimap as a fraction of that on the large map.</summary>
    static float MiniMapSize => Define.platformType == EPlatformType.Mobile ? 0.75f : 0.5f;

    Element? RootElement { get; }

    Vector2 MapPos { get; set; }

    bool IsNav { get; set; }

    MapLegendBase? LegendInfo { get; set; }

    Element NameLabel { get; }

    Element Sign { get; }

    /// <summary>Distance in pixels by which the name is above its usual place below the icon.</summary>
    float NameRise { get; set; }

    /// <summary>Distance in pixels by which the mark is beside its place, so that it doesn't cover another one.</summary>
    Vector2 Aside { get => default; set { } }

    void Clear();

    void SetLegendInfo(MapLegendBase legendInfo);

    void PlayShowMotion() { }

    void RotateDirection(float angle) { }

    void RefreshVerticalDistance() { }

    void UpdateStatus() { }

    void ToggleMiniMapStyle(bool miniMap)
    {
        if (miniMap)
            RootElement!.Style.Scale = new Vector2(MiniMapSize);
    }

    void UpdateMapPosition()
    {
        var place = MapManager.GetMapPos(LegendInfo!.position);
        MapPos = new Vector2(place.X, place.Y);
    }

    void CalcMapPosAndMove(float scale)
    {
        UpdateMapPosition();
        RefreshLegendPosition(scale);
    }

    void RefreshLegendPosition(float scale) => SetLegendMapPosition(MapPos * scale + Aside);

    void SetLegendMapPosition(Vector2 position) => RootElement!.Style.Translate = new Length2(position.X, position.Y);
}
