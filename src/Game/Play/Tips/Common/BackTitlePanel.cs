namespace Veyra.Play.Tips;

/// <summary>Title of a screen with a back button.</summary>
public sealed class BackTitlePanel : UIPanel<BackTitleView>
{
    Action? backAction;
    bool isEnable = true;

    public override bool GoBack() => false;

    /// <summary>Sets the title and the action of the back button, which runs only once.</summary>
    public void SetInfo(string title, Action? backAction)
    {
        View.pageTitleLabelPro.value = title;
        this.backAction = backAction;
    }

    public void DisableBackButton() => isEnable = false;

    public void EnableBackButton() => isEnable = true;

    protected override Task OnOpen()
    {
        View.backButton.onClick = OnClickBack;
        UIManager.RootView.SetClass("titled", true);
        return Task.CompletedTask;
    }

    protected override void OnClose() => UIManager.RootView.SetClass("titled", false);

    protected override void OnClear() => backAction = null;

    void OnClickBack()
    {
        if (!isEnable)
            return;
        var action = backAction;
        backAction = null;
        action?.Invoke();
    }
}
