using Engine.Interface;

namespace Veyra.Play.Controls;

/// <summary>The button of touch screens for using the item in the hand, if the item has to be aimed.</summary>
public sealed class HandheldControlWidget : UIWidget<HandheldControlWidgetView>
{
    public void Show() => RootElement!.IsShown = true;

    public void Hide() => RootElement!.IsShown = false;

    protected override Task OnCreate()
    {
        RootElement!.Picking = View.handheldControlWidget.Picking = Picking.Ignore;
        return Task.CompletedTask;
    }
}
