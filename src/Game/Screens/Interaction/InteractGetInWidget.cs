/*
 * Shows a tip with a key that can also be clicked. It starts hidden and filling it doesn't show
 * it, so the owner calls SetInteractInfo and ShowWidget. A click raises onClick first and then
 * onClickCommand, and OnClear drops the subscribers of both.
 */
using Engine.Interface;
using Veyra.Framework.UI;

namespace Veyra.Gameplay.Modules.UI;

/// A key with what it does, beside the thing that it does it to.
public sealed class InteractGetInWidget : UIWidget
{
    public event Action? onClick;

    /// With the command and the ability of this tip.
    public event Action<int, string>? onClickCommand;

    public override WidgetEnum Name => WidgetEnum.InteractGetInWidget;

    public override Type ViewType => typeof(InteractGetInWidgetView);

    /// <summary>
    /// Read together with AbilityId at the moment of the click, so a change reaches a tip that is
    /// already shown.
    /// </summary>
    public int CommandId { get; set; }

    public string AbilityId { get; set; } = "";

    InteractGetInWidgetView View => (InteractGetInWidgetView)_baseView!;

    /// What is forbidden is written in red.
    public void SetInteractInfo(string info, string buttonInfo, string? extraInfo, float opacity, bool isStealing)
    {
        (View.interactLabelPro.value, View.buttonLabel.Text, View.itemNameLabelPro.value) = (info, buttonInfo, extraInfo ?? "");
        // Null or empty extra info hides the whole label instead of leaving a blank one.
        View.itemNameLabelPro.Style.Display = string.IsNullOrEmpty(extraInfo) ? Display.None : Display.Flex;
        View.InteractGetInWidget.SetClass("stealing", isStealing);
        RootElement!.Style.Opacity = opacity;
    }

    public void ShowWidget() => RootElement!.Style.Display = Display.Flex;

    public void HideWidget() => RootElement!.Style.Display = Display.None;

    protected override Task OnCreate()
    {
        HideWidget();
        View.btnGroup.On<ClickEvent>(OnClick);
        return Task.CompletedTask;
    }

    protected override void OnClear() => (onClick, onClickCommand) = (null, null);

    void OnClick(ClickEvent click)
    {
        click.Stop();
        onClick?.Invoke();
        onClickCommand?.Invoke(CommandId, AbilityId);
    }
}
