using static Veyra.Base.Interface.LocalizationManager;

namespace Veyra.Play.Start;

/// <summary>Message or question at the title.</summary>
public sealed class SplashPopUpsPanel : UIPanel<SplashPopUpsView>
{
    readonly TaskCompletionSource<bool> answer = new();

    /// <summary>Shows a message with one button. Returns when the player has closed it.</summary>
    public static Task Tell(string title, string message, string button) => Open(title, message, panel =>
    {
        panel.View.multActionGroup.IsShown = false;
        panel.View.action1LabelPro.value = Mark(button);
    });

    /// <summary>Asks a question. Returns true if the player presses the second button.</summary>
    public static Task<bool> Ask(string title, string message, string no, string yes) => Open(title, message, panel =>
    {
        panel.View.action1Button.IsShown = false;
        panel.View.action2LabelPro.value = Mark(no);
        panel.View.action3LabelPro.value = Mark(yes);
    });

    /// <summary>Opens the panel. A question that is still open is answered with no.</summary>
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
