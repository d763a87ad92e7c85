using Engine.Interface;

namespace Veyra.Play.Offers;

/// A key with what it does, beside the thing that it does it to.
public sealed class InteractGetInWidget : UIWidget<InteractGetInWidgetView>
{
    public event Action? onClick;

    /// With the command and the ability of this tip.
    public event Action<int, string>? onClickCommand;

    public int CommandId { get; set; }

    public string AbilityId { get; set; } = "";

    /// What is forbidden is written in red.
    public void SetInteractInfo(string info, string buttonInfo, string? extraInfo, float opacity, bool isStealing)
    {
        View.interactLabelPro.value = info;
        View.buttonLabel.Text = buttonInfo;
        View.itemNameLabelPro.value = extraInfo ?? "";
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

    protected override void OnClear()
    {
        onClick = null;
        onClickCommand = null;
    }

    void OnClick(ClickEvent click)
    {
        click.Stop();
        onClick?.Invoke();
        onClickCommand?.Invoke(CommandId, AbilityId);
        AudioManager.PlayClickButtonSound();
    }
}
