using Veyra.Config;

namespace Veyra.Play.Hud;

/// <summary>Title and text of a notice, as the board in the world shows them.</summary>
public sealed class BillboardTextWidget : UIWidget<BillboardTextWidgetView>
{
    /// <summary>Shows a row of the table Billboard with the given width in pixels.</summary>
    public void Init(int id, int width)
    {
        if (ConfigLoader.BillboardMap.TryGetValue(id, out var row))
            (View.titleLabelPro.value, View.messageLabelPro.value) = (row.title, row.content);
        RootElement!.Style.Width = width;
    }
}
