using Engine.Drawing;

namespace Engine.Interface;

/// All trees that are shown, the lowest first. Once a frame they take input, then a layout and their picture.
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

    /// All are styled and painted anew, since sheets, fonts or pictures have changed.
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

    /// Draws the same trees anew, since something that they show has come.
    internal static void ShowAgain()
    {
        foreach (var root in shown)
            root.MarkChanged();
    }

    /// For the loop's input phase, after the devices were read.
    public static void ReadInput()
    {
        Pointers.Read();
        Focus.Read();
    }

    /// For the loop's render phase, before the frame is drawn.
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
