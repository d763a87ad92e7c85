/*
 * Shows a tip that stays hidden until its owner calls ShowWidget. The owner fills in the texts,
 * sets CommandId and AbilityId and subscribes to the events; a click then raises onClick first and
 * onClickCommand second.
 */
using Engine.Interface;

namespace Veyra.Play.Offers;

/// <summary>Shows a key and its action beside an object.</summary>
public sealed class InteractGetInWidget : UIWidget<InteractGetInWidgetView>
{
    public event Action? onClick;

    /// <summary>Called with the tip's command and ability.</summary>
    public event Action<int, string>? onClickCommand;

    public int CommandId { get; set; }

    public string AbilityId { get; set; } = "";

    /// <summary>Sets the texts. Stealing is written in red.</summary>
    public void SetInteractInfo(string info, string buttonInfo, string? extraInfo, float opacity, bool isStealing)
    {
        View.interactLabelPro.value = info;
        View.buttonLabel.Text = buttonInfo;
        View.itemNameLabelPro.value = extraInfo ?? "";
        // Null and an empty string both hide the name label.
        View.itemNameLabelPro.IsShown = !string.IsNullOrEmpty(extraInfo);
        View.InteractGetInWidget.SetClass("stealing", isStealing);
        RootElement!.Style.Opacity = opacity;
    }

    public void ShowWidget() => RootElement!.IsShown = true;

    public void HideWidget() => RootElement!.IsShown = false;

    protected override Task OnCreate()
    {
        HideWidget();
        View.btnGroup.On<ClickEvent>(OnClick);
        return Task.CompletedTask;
    }

    protected override void OnClear()
    {
        // Drops the subscribers, so that a cleared widget neither calls them nor keeps them alive;
        // whoever uses it again must subscribe anew.
        onClick = null;
        onClickCommand = null;
    }

    void OnClick(ClickEvent click)
    {
        click.Stop();
        onClick?.Invoke();
        // Reads both properties at the moment of the click, so values set after subscribing still
        // count.
        onClickCommand?.Invoke(CommandId, AbilityId);
        AudioManager.PlayClickButtonSound();
    }
}
