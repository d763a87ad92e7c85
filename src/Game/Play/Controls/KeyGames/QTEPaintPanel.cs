namespace Veyra.Play.Controls;

/// The frame of a game in which one paints. What is in it, who opens it puts there.
public sealed class QTEPaintPanel : UIPanel<QTEPaintView>
{
    protected override Task OnOpen()
    {
        View.exitButton.onClick = static () => UIManager.Close(PanelEnum.QTEPaint).Forget();
        return Task.CompletedTask;
    }
}
