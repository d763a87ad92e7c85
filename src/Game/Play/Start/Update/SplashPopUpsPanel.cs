using Engine.Assets;
using Engine.Interface;
using static Veyra.Base.Interface.LocalizationManager;

namespace Veyra.Play.Start.Update;

/// <summary>
/// Asks the player one question at a time, above everything else. It needs no other part of the game. If its own document is missing, it
/// uses a plain built-in one, so that any fault can be reported.
/// </summary>
public static class SplashPopUpsPanel
{
    const string Document = "Update/SplashScreen/SplashPopUps.uxml";

    const string Plain = """
        <Layout>
          <Element name="canvas-splashPopUps"
              style="flex-grow: 1; align-items: center; justify-content: center; font-size: 24px; color: white">
            <Element style="width: 900px; padding: 48px; background-color: #0E1520">
              <MLabel name="txt-title" style="font-size: 40px"/>
              <MLabel name="txt-message" style="margin: 24px 0 36px 0"/>
              <MButton name="btn-action1" style="padding: 16px; background-color: #2D3B4B"><MLabelPro name="txtpro-action1"/></MButton>
              <Element name="gp-multAction" style="flex-direction: row; gap: 24px">
                <MButton name="btn-action3" style="padding: 16px; background-color: #2D3B4B"><MLabelPro name="txtpro-action3"/></MButton>
                <MButton name="btn-action2" style="padding: 16px; background-color: #2D3B4B"><MLabelPro name="txtpro-action2"/></MButton>
              </Element>
            </Element>
          </Element>
        </Layout>
        """;

    static readonly SemaphoreSlim turn = new(1);
    static Action? decline;

    /// <summary>Asks a question. Returns true if the player presses the first button.</summary>
    public static Task<bool> Ask(string title, string content, string confirmText, string cancelText) =>
        Show(title, content, confirmText, cancelText);

    /// <summary>
    /// Asks a question like <see cref="Ask"/>, but ignores Escape. For questions whose second button gives up something for good.
    /// </summary>
    public static Task<bool> AskForChoice(string title, string content, string confirmText, string cancelText) =>
        Show(title, content, confirmText, cancelText, isEscapeAnAnswer: false);

    /// <summary>Shows a message with one button. Returns when the player has closed it.</summary>
    public static Task Tell(string title, string content, string confirmText) => Show(title, content, confirmText, null);

    /// <summary>Repeats a step until it works. After each failure the player is shown the reason, and retries or quits.</summary>
    public static async Task<T> TryUntilDone<T>(string fault, Func<Task<T>> step)
    {
        T result = default!;
        await Try(fault, async () => result = await step(), null);
        return result;
    }

    public static Task TryUntilDone(string fault, Func<Task> step) => Try(fault, step, null);

    /// <summary>
    /// Repeats a step until it works, or until the player goes on without it by pressing the second button. Returns false in that case.
    /// Without a text for the second button, it quits the game.
    /// </summary>
    public static async Task<bool> Try(string fault, Func<Task> step, string? goOnText)
    {
        while (true)
        {
            try
            {
                await step();
                return true;
            }
            catch (Exception exception) when (exception is not OperationCanceledException)
            {
                MLog.Exception(exception, fault);
                if (await Ask("系统提示", $"{Phrase.Of(fault)}\n{exception.Message}", "重试", goOnText ?? "退出"))
                    continue;
                if (goOnText == null)
                    Quit();
                return false;
            }
        }
    }

    /// <summary>Answers the open question with its second button, or with the only one. Returns false if there is no question.</summary>
    internal static bool Decline()
    {
        // The answer can close the question at once, which sets the field to null.
        var answer = decline;
        answer?.Invoke();
        return answer != null;
    }

    /// <summary>Quits the game. Throws, so that the caller doesn't continue.</summary>
    [System.Diagnostics.CodeAnalysis.DoesNotReturn]
    public static void Quit()
    {
        GameLoop.Current.Quit();
        throw new OperationCanceledException("The player quits.");
    }

    /// <summary>Creates the layout from its document. Uses the plain one if the document lacks any of its elements.</summary>
    static Element Make()
    {
        var plain = new LayoutDocument("SplashPopUps", Plain).Make();
        if (!AssetStore.With(Document).Has(Document))
            return plain;
        var tree = Layouts.Get(Document).Make();
        var parts = tree.Walk().Select(static part => (part.Name, part.GetType())).ToHashSet();
        return plain.Walk().All(part => part.Name.Length == 0 || parts.Contains((part.Name, part.GetType()))) ? tree : plain;
    }

    static async Task<bool> Show(string title, string content, string confirmText, string? cancelText, bool isEscapeAnAnswer = true)
    {
        await turn.WaitAsync();
        var root = new Root { Name = "SplashPopUps", Order = 100 };
        var answer = new TaskCompletionSource<bool>();
        // The cursor is only hidden afterwards if it was hidden before, because the title needs it.
        var wasHidden = !CursorManager.CursorVisible;
        if (wasHidden)
            CursorManager.ShowCursor();
        try
        {
            var tree = Make();
            tree.Style.Position = Position.Absolute;
            tree.Style.Width = tree.Style.Height = Length.Percent(100);
            // Elements below don't receive clicks while the question is open.
            tree.Picking = Picking.Position;
            root.Add(tree);
            var view = new SplashPopUpsView();
            view.Init(tree);
            view.titleLabel.Text = Mark(title);
            view.messageLabel.Text = Mark(content);
            view.action1LabelPro.value = view.action3LabelPro.value = Mark(confirmText);
            view.action2LabelPro.value = Mark(cancelText);
            (cancelText == null ? view.multActionGroup : view.action1Button).IsShown = false;
            view.action1Button.onClick = view.action3Button.onClick = () => answer.TrySetResult(true);
            view.action2Button.onClick = () => answer.TrySetResult(false);
            Roots.Show(root);
            decline = () =>
            {
                if (isEscapeAnAnswer)
                    answer.TrySetResult(cancelText == null);
            };
            return await answer.Task;
        }
        finally
        {
            decline = null;
            Roots.Hide(root);
            if (wasHidden)
                CursorManager.HideCursor();
            turn.Release();
        }
    }
}
