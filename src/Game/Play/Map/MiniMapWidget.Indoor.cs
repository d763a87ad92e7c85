using Engine.Interface;
using Veyra.Config;

namespace Veyra.Play.Map;

/// <summary>Enlarges the minimap inside buildings, and shows their rooms.</summary>
public sealed partial class MiniMapWidget
{
    const float IndoorAreaScale = 10;

    Element? indoorArea;

    void EnterIndoorArea()
    {
        if (indoorArea == null)
            View.mapGroup.Add(indoorArea = new Element { Style = { Position = Position.Absolute } });
        indoorArea.Style.BackgroundImage = MapManager.IndoorAreaTexture is { } picture ? new TexturePicture(picture) : null;
        indoorArea.IsShown = true;
        ChangeMapScale(IndoorAreaScale);
    }

    void ExitIndoorArea()
    {
        if (indoorArea != null)
            indoorArea.IsShown = false;
        ChangeMapScale(MapManager.MiniMapScale);
    }

    /// <summary>
    /// Places the map of the rooms on the minimap. The table IndoorMap gives the position of its top left corner in map units, its size in
    /// map units, and a percentage that scales this size.
    /// </summary>
    void RefreshIndoorAreaMapSize()
    {
        if (indoorArea == null || !ConfigLoader.IndoorMapMap.TryGetValue(MapManager.CurIndoorAreaId, out var area))
            return;
        indoorArea.Style.Width = area.width * area.scale / 100 * curScale;
        indoorArea.Style.Height = area.height * area.scale / 100 * curScale;
        indoorArea.Style.Left = area.mapPos.X * curScale;
        indoorArea.Style.Top = area.mapPos.Y * curScale;
    }
}
