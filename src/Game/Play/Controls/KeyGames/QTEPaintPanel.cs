namespace Veyra.Play.Controls;

/// <summary>Frame with an exit button for a painting game. The code that opens it adds the content.</summary>
public sealed class QTEPaintPanel : UIPanel<QTEPaintView>
{
    protected override Task OnOpen()
    {
        View.exitButton.onClick = static () => UIManager.Close(PanelEnum.QTEPaint).Forget();
        return Task.CompletedTask;
    }
}
