namespace RUI;

/// <summary>
/// Demonstrates the features of the older type of panels, whose templates are trees of scene objects. It is opened from the testers'
/// console.
/// </summary>
public sealed class TestPanel : PanelBase
{
    TestPanelView view = null!;

    protected override void InitEx()
    {
        view = Get<TestPanelView>()!;
        UI.InitGroup(this, view.First);
        UI.InitGroup(this, view.Second);
    }

    protected override void BindUIEvents() => UIEvent.OnButton(view.Button!, static () => MLog.Info?.Log(LogModule.UI + "btnCallBack"));

    protected override void OnShowEx()
    {
        view.Text!.Text = "RUI";
        view.Lines!.SetText("RUI2");
        view.First!.CancelCallback = view.Second!.CancelCallback = static () => UI.ClosePanel(PanelEnum.TestPanel);
    }
}
