using Engine.Interface;
using static Veyra.Base.Interface.LocalizationManager;

namespace Veyra.Play.Start;

/// Tells the player what happened, or lets him choose.
public sealed class SplashPopUpsPanel : UIPanel<SplashPopUpsView>
{
    readonly TaskCompletionSource<bool> answer = new();

    /// Until he has read it.
    public static Task Tell(string title, string message, string button) => Open(title, message, panel =>
    {
        panel.View.multActionGroup.Style.Display = Display.None;
        panel.View.action1LabelPro.value = Mark(button);
    });

    /// True for the second button.
    public static Task<bool> Ask(string title, string message, string no, string yes) => Open(title, message, panel =>
    {
        panel.View.action1Button.Style.Display = Display.None;
        panel.View.action2LabelPro.value = Mark(no);
        panel.View.action3LabelPro.value = Mark(yes);
    });

    /// An older question that still stands counts as declined.
    static async Task<bool> Open(string title, string message, Action<SplashPopUpsPanel> prepare)
    {
        await UIManager.Close(PanelEnum.SplashPopUps);
        if (await UIManager.Open<SplashPopUpsPanel>() is not { } panel)
            return false;
        panel.View.titleLabel.text = Mark(title);
        panel.View.messageLabel.text = Mark(message);
        prepare(panel);
        var choice = await panel.answer.Task;
        if (panel.isOpen)
            await UIManager.Close(PanelEnum.SplashPopUps);
        return choice;
    }

    protected override Task OnOpen()
    {
        View.action1Button.onClick = View.action2Button.onClick = () => answer.TrySetResult(false);
        View.action3Button.onClick = () => answer.TrySetResult(true);
        return Task.CompletedTask;
    }

    protected override void OnClose() => answer.TrySetResult(false);
}
