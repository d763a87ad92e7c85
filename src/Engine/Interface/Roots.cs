using Engine.Drawing;

namespace Engine.Interface;

/// <summary>
/// Manages all trees that are shown, from bottom to top. Once per frame they receive input, then layout and drawing are updated.
/// </summary>
public static class Roots
{
    static readonly List<Root> shown = [];
    static bool hasChanged;

    public static IReadOnlyList<Root> Shown => shown;

    public static void Show(Root root)
    {
        var at = shown.Count;
        while (at > 0 && shown[at - 1].Order > root.Order)
            at--;
        shown.Insert(at, root);
        hasChanged = true;
    }

    public static void Hide(Root root) => hasChanged |= shown.Remove(root);

    /// <summary>Styles, measures and paints everything again, after style sheets, fonts or pictures have changed.</summary>
    public static void Refresh()
    {
        foreach (var root in shown)
            foreach (var element in root.Walk())
            {
                element.MarkStyle();
                element.MarkLayout();
                element.MarkPaint();
            }
    }

    /// <summary>Creates the quads of all trees again, because a texture that they show has been loaded.</summary>
    internal static void ShowAgain()
    {
        foreach (var root in shown)
            root.MarkChanged();
    }

    /// <summary>Handles the input of this frame. Called in the loop's input phase, after the devices were updated.</summary>
    public static void ReadInput()
    {
        Pointers.Read();
        Focus.Read();
    }

    /// <summary>Updates all trees. Called in the loop's render phase, before the frame is drawn.</summary>
    public static void Update()
    {
        EventTravel.SendWaiting();
        (Focus.Current as TextInput)?.Blink();
        var size = Graphics.ScreenSize;
        if (size.X < 1 || size.Y < 1)
            return;
        if (Letters.Tidy())
            ShowAgain();
        for (var i = 0; i < shown.Count; i++)
            hasChanged |= shown[i].Update(size);
        if (!hasChanged)
            return;
        hasChanged = false;
        Graphics.Interface.Clear();
        foreach (var root in shown)
            Graphics.Interface.AddRange(root.Quads);
    }
}
