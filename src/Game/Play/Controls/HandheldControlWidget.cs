using Engine.Interface;

namespace Veyra.Play.Controls;

/// Uses what is in the hand. On touch screens, for things that one aims with.
public sealed class HandheldControlWidget : UIWidget<HandheldControlWidgetView>
{
    public void Show() => RootElement!.Style.Display = Display.Flex;

    public void Hide() => RootElement!.Style.Display = Display.None;

    protected override Task OnCreate()
    {
        RootElement!.Picking = View.handheldControlWidget.Picking = Picking.Ignore;
        return Task.CompletedTask;
    }
}
