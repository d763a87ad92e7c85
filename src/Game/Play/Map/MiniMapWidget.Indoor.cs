using Engine.Interface;
using Veyra.Config;

namespace Veyra.Play.Map;

/// Inside of a house the map comes nearer, with its rooms over those of the city.
public sealed partial class MiniMapWidget
{
    const float IndoorAreaScale = 10;

    Element? indoorArea;

    void EnterIndoorArea()
    {
        if (indoorArea == null)
            View.mapGroup.Add(indoorArea = new Element { Style = { Position = Position.Absolute } });
        indoorArea.Style.BackgroundImage = MapManager.IndoorAreaTexture is { } picture ? new TexturePicture(picture) : null;
        indoorArea.Style.Display = Display.Flex;
        ChangeMapScale(IndoorAreaScale);
    }

    void ExitIndoorArea()
    {
        if (indoorArea != null)
            indoorArea.Style.Display = Display.None;
        ChangeMapScale(MapManager.MiniMapScale);
    }

    /// The row tells its upper left corner and its size in units of the map, the latter at a scale in percent.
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
