namespace Veyra.Play.Controls;

/// <summary>An area to tap. Each tap calls the action, which stays set when the panel closes and opens again.</summary>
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
