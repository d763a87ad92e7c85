/*
 * Applies a panel's show mode when it appears and when it goes. Open lists a finished panel with
 * AddToAndSortCurPanels and then calls ShowByMode; Close calls HideByMode before the panel is
 * ended. Each surface has its own queue of single panels and its own stack, and both must be
 * changed in step with what is shown. CloseStack bypasses Close and empties a stack in one go.
 */
using static Veyra.Base.Interface.UIEnum;

namespace Veyra.Base.Interface;

public sealed partial class UIManager
{
    /// <summary>Queues of single panels. The first one is shown, and the others wait until it is closed.</summary>
    readonly Dictionary<UIRoot, Queue<UIPanel>> singleDict = [];

    /// <summary>Stacks of panels. The last one is in front.</summary>
    readonly Dictionary<UIRoot, List<UIPanel>> panelStackDict = [];

    public static int PhonePanelCount => p_instance!.panelStackDict[UIRoot.Phone].Count;

    /// <summary>
    /// Throws if the stack is empty.
    /// </summary>
    public static UIPanel GetStackTopPanel(UIRoot root) => p_instance!.panelStackDict[root][^1];

    /// <summary>Hides the panel in front and closes the whole stack.</summary>
    public static async Task CloseStack(UIRoot root)
    {
        var stack = p_instance!.panelStackDict[root];
        // Needs at least one panel on the stack. The panels below are closed without being hidden
        // first.
        await stack[^1].Hide(true);
        for (var i = stack.Count - 1; i >= 0; i--)
        {
            var panel = stack[i];
            panel.Close();
            panel.Clear();
            p_instance.RemoveFromRootView(panel.info, panel.RootElement!);
            // The panel stays in its layer's list until OnLateUpdate, but Find no longer returns
            // it.
            p_instance.waitingCloseSet.Add(panel);
        }
        stack.Clear();
    }

    /// <summary>Places a panel above all others of the same or a lower order.</summary>
    static void AddToAndSortCurPanels(List<UIPanel> panelList, UIPanel panel)
    {
        var index = panelList.Count;
        // With the orders 0, 5 and 10 listed, a new panel of order 5 gets index 2: in front of the
        // old 5 and behind the 10.
        while (index > 0 && panelList[index - 1].info.order > panel.info.order)
            index--;
        if (index == panelList.Count)
            panel.RootElement!.BringToFront();
        else if (panelList[index].RootElement is { Parent: not null } above)
            panel.RootElement!.PlaceBehind(above);
        panelList.Insert(index, panel);
    }

    void ShowByMode(UIPanel panel)
    {
        if (panel.info.showMode == UIShowMode.Single)
        {
            var queue = singleDict[panel.info.root];
            queue.Enqueue(panel);
            // Another single panel is in front. This one stays open but unshown until
            // ShowNextSingle reaches it.
            if (queue.Count > 1)
                return;
        }
        else if (panel.info.showMode == UIShowMode.Stack)
        {
            var stack = panelStackDict[panel.info.root];
            if (stack.Count > 0)
            {
                // Must come before the push, while the last entry is still the panel to be
                // covered.
                stack[^1].Freeze();
                MLog.Debug?.Log(LogModule.UI + "UI --- Freeze " + stack[^1].InfoName + ".");
            }
            stack.Add(panel);
            MLog.Debug?.Log(LogModule.UI + "UI --- Push " + panel.InfoName + ".");
        }
        panel.Show().Forget();
    }

    async Task HideByMode(UIPanel panel)
    {
        var stack = panelStackDict[panel.info.root];
        // Read before the removal, because only closing the front panel uncovers another. With A
        // below B, closing B recovers A, while closing A leaves B untouched.
        var wasInFront = stack.Count > 0 && stack[^1] == panel;
        if (stack.Remove(panel))
            MLog.Debug?.Log(LogModule.UI + "UI --- Pop " + panel.InfoName + ".");
        await panel.Hide(true);
        if (panel.info.showMode == UIShowMode.Single)
            ShowNextSingle(panel);
        if (!wasInFront || stack.Count == 0 || stack[^1] is not { } uncovered)
            return;
        uncovered.Recover();
        MLog.Debug?.Log(LogModule.UI + "UI --- Recover " + uncovered.InfoName + ".");
    }

    void ShowNextSingle(UIPanel closed)
    {
        var queue = singleDict[closed.info.root];
        var wasShown = queue.TryPeek(out var first) && first == closed;
        // A queue can't drop an entry from its middle, so it is rebuilt in the same order. From A,
        // B, C, closing B leaves A shown with C waiting; closing A shows B.
        var rest = queue.Where(panel => panel != closed).ToArray();
        queue.Clear();
        foreach (var panel in rest)
            queue.Enqueue(panel);
        if (wasShown && queue.TryPeek(out var next))
            next.Show().Forget();
    }
}
