namespace Veyra.Play.Controls;

/// <summary>The frame of a painting game. The code that opens the panel adds the content.</summary>
public sealed class QTEPaintPanel : UIPanel<QTEPaintView>
{
    protected override Task OnOpen()
    {
        View.exitButton.onClick = static () => UIManager.Close(PanelEnum.QTEPaint).Forget();
        return Task.CompletedTask;
    }
}
