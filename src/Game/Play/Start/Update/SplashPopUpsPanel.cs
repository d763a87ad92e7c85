using Engine.Assets;
using Engine.Interface;
using static Veyra.Base.Interface.LocalizationManager;

namespace Veyra.Play.Start.Update;

/// Puts one question at a time to the player, above all else that is shown. It needs no other part of the game, and when
/// its own document is what is missing it comes in plain boxes: whatever fails, he can read it.
public static class SplashPopUpsPanel
{
    const string Document = "Update/SplashScreen/SplashPopUps.uxml";

    const string Plain = """
        <Layout>
          <Element name="canvas-splashPopUps" style="flex-grow: 1; align-items: center; justify-content: center; font-size: 24px; color: white">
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

    /// True for the first button.
    public static Task<bool> Ask(string title, string content, string confirmText, string cancelText) =>
        Show(title, content, confirmText, cancelText);

    /// <summary>As `Ask`, but Escape answers nothing: the second button gives up something that doesn't come back.</summary>
    public static Task<bool> AskForChoice(string title, string content, string confirmText, string cancelText) =>
        Show(title, content, confirmText, cancelText, isEscapeAnAnswer: false);

    /// Until he has read it.
    public static Task Tell(string title, string content, string confirmText) => Show(title, content, confirmText, null);

    /// Does a step until it works. After each failure the player reads what it was, and tries again or quits.
    public static async Task<T> TryUntilDone<T>(string fault, Func<Task<T>> step)
    {
        T result = default!;
        await Try(fault, async () => result = await step(), null);
        return result;
    }

    public static Task TryUntilDone(string fault, Func<Task> step) => Try(fault, step, null);

    /// As above, but with a second button of this name he goes on without it. False then.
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

    /// The second button, or the only one. False when nothing is asked.
    internal static bool Decline()
    {
        // The answer may take it away at once.
        var answer = decline;
        answer?.Invoke();
        return answer != null;
    }

    /// Ends the game, and whatever the caller was about to do.
    [System.Diagnostics.CodeAnalysis.DoesNotReturn]
    public static void Quit()
    {
        GameLoop.Current.Quit();
        throw new OperationCanceledException("The player quits.");
    }

    /// From its document, if that has all parts of the plain boxes.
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
        // Only a pointer that was hidden is hidden again: the title needs its own.
        var wasHidden = !CursorManager.CursorVisible;
        if (wasHidden)
            CursorManager.ShowCursor();
        try
        {
            var tree = Make();
            tree.Style.Position = Position.Absolute;
            tree.Style.Width = tree.Style.Height = Length.Percent(100);
            // Nothing below hears of the pointer meanwhile.
            tree.Picking = Picking.Position;
            root.Add(tree);
            var view = new SplashPopUpsView();
            view.Init(tree);
            view.titleLabel.Text = Mark(title);
            view.messageLabel.Text = Mark(content);
            view.action1LabelPro.value = view.action3LabelPro.value = Mark(confirmText);
            view.action2LabelPro.value = Mark(cancelText);
            (cancelText == null ? view.multActionGroup : view.action1Button).Style.Display = Display.None;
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
