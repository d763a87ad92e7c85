using Engine.Interface;
using Veyra.Gameplay.Config;

namespace Veyra.Gameplay.Modules.UI;

/// Inside of a house the map comes nearer, with its rooms over those of the city.
public sealed partial class MiniMapWidget
{
    const float IndoorAreaScale = 10;

    Element? _indoorArea;

    void EnterIndoorArea()
    {
        if (_indoorArea == null)
            View.mapGroup.Add(_indoorArea = new Element { Style = { Position = Position.Absolute } });
        _indoorArea.Style.BackgroundImage = MapManager.IndoorAreaTexture is { } picture ? new TexturePicture(picture) : null;
        _indoorArea.Style.Display = Display.Flex;
        ChangeMapScale(IndoorAreaScale);
    }

    void ExitIndoorArea()
    {
        if (_indoorArea != null)
            _indoorArea.Style.Display = Display.None;
        ChangeMapScale(MapManager.MiniMapScale);
    }

    /// The row tells its upper left corner and its size in units of the map, the latter at a scale in percent.
    void RefreshIndoorAreaMapSize()
    {
        if (_indoorArea == null || !ConfigLoader.IndoorMapMap.TryGetValue(MapManager.CurIndoorAreaId, out var area))
            return;
        _indoorArea.Style.Width = area.width * area.scale / 100 * _curScale;
        _indoorArea.Style.Height = area.height * area.scale / 100 * _curScale;
        _indoorArea.Style.Left = area.mapPos.X * _curScale;
        _indoorArea.Style.Top = area.mapPos.Y * _curScale;
    }
}
