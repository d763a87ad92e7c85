using Engine.Interface;

namespace Veyra.Play.Controls;

/// <summary>Touch screen controls for a held object that the player aims with.</summary>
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
