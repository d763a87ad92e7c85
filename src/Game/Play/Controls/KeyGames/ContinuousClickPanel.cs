namespace Veyra.Play.Controls;

/// A place to tap. Who has asked for the taps hears each of them, also when it opens again.
public sealed class ContinuousClickPanel : UIPanel<ContinuousClickView>
{
    static Action? onClickAction;

    public static void SetOnClickAction(Action? onClickAction) => ContinuousClickPanel.onClickAction = onClickAction;

    protected override Task OnOpen()
    {
        View.clickButton.On<Engine.Interface.ClickEvent>(OnClick);
        return Task.CompletedTask;
    }

    protected override void OnClose() => View.clickButton.Off<Engine.Interface.ClickEvent>(OnClick);

    static void OnClick(Engine.Interface.ClickEvent e) => onClickAction?.Invoke();
}
