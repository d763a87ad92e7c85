namespace RUI;

/// <summary>Two buttons for <see cref="TestPanel"/>, one of which closes the panel.</summary>
public sealed class TestGroup : GroupBase
{
    public Action? CancelCallback { get; set; }

    protected override void BindUIEvents()
    {
        var view = Get<TestGroupView>()!;
        UIEvent.OnButton(view.Ok!, static () => MLog.Info?.Log(LogModule.UI + "Test"));
        UIEvent.OnButton(view.Cancel!, () => CancelCallback?.Invoke());
    }
}
