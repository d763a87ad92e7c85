namespace Veyra.Play.Controls;

/// <summary>A key in the bar at the bottom of the screen, and what it does.</summary>
public sealed class KeyGuideWidget : UIWidget<KeyGuideWidgetView>
{
    KeyboardPromptWidget? promptWidget;

    public void Init(string keyStr, string tipStr)
    {
        View.actionLabelPro.value = tipStr;
        if (promptWidget?.RootElement is not { } root)
            return;
        promptWidget.Init(keyStr);
        View.promptGroup.Add(root);
    }

    protected override Task OnCreate()
    {
        promptWidget = UIManager.CreateWidgetSync<KeyboardPromptWidget>();
        return Task.CompletedTask;
    }

    protected override void OnClear() => promptWidget?.Clear();
}
