/*
 * Connects the list of grounds on the left with a settings editor on the right. Choose builds the
 * settings object of a ground from the stored values and shows it in the editor. Each edit is
 * written back to the store, and Mark then updates the labels and saves. The Open button passes
 * the ground and its current settings to the subscribers of Opened.
 */
using Engine.Interface;

namespace Veyra.Play.Workshop.Grounds;

/// <summary>Lists the test grounds and shows the settings of the selected one.</summary>
sealed class GroundMenu
{
    readonly Root root = new() { CanvasHeight = 1080, Order = 1 };
    readonly PlayerMenuSettings memory = PlayerMenuSettings.Load();
    readonly List<Button> names = [];
    readonly SettingsEditor editor;
    readonly Button reset;
    GroundKind chosen;
    object settings = null!;

    internal GroundMenu()
    {
        root.AddSheet(Layouts.Sheet("UI/Common.css"));
        var left = Plate.Add(root, 338, null, 300);
        foreach (var kind in GroundKind.All)
            names.Add(Plate.AddButton(left, kind.Name, () => Choose(kind)));
        var right = Plate.Add(root, 660, null, 520);
        Plate.Pad(right);
        var rows = new Element();
        right.Add(rows);
        editor = new SettingsEditor(rows);
        editor.Changed += () =>
        {
            memory.SaveData(settings);
            Mark();
        };
        reset = Plate.AddButton(right, "As usual", () =>
        {
            // Choosing the same ground again builds a new settings object, now with default
            // values, and shows it in the editor.
            memory.Reset(chosen!.Settings);
            Choose(chosen);
        });
        Plate.AddButton(right, "Open", () => Opened?.Invoke(chosen!, settings)).AddClass("primary");
        // If the stored selection no longer exists, the first ground is selected.
        chosen = Array.Find(GroundKind.All, kind => kind.Name == memory.SelectedScene) ?? GroundKind.All[0];
        // Must come after the editor and the reset button are created, because Choose uses both.
        Choose(chosen);
    }

    internal event Action<GroundKind, object>? Opened;

    internal bool IsShown { get; private set; }

    internal void Show(bool isShown)
    {
        if (isShown == IsShown)
            return;
        IsShown = isShown;
        if (isShown)
            Roots.Show(root);
        else
            Roots.Hide(root);
    }

    void Choose(GroundKind kind)
    {
        chosen = kind;
        memory.SelectedScene = kind.Name;
        // The previous object can be dropped, since its edits were stored when they were made.
        settings = memory.Make(kind.Settings);
        editor.Show(settings);
        Mark();
    }

    /// <summary>Highlights the selected ground, and puts an asterisk after the name of each ground whose settings were changed.</summary>
    void Mark()
    {
        // Pairs by position, which works because the constructor adds the buttons in the order of
        // GroundKind.All.
        foreach (var (button, kind) in names.Zip(GroundKind.All))
        {
            button.SetClass("selected", kind == chosen);
            button.Text = memory.HasConfig(kind.Settings) ? $"{kind.Name} *" : kind.Name;
        }
        reset.IsEnabled = memory.HasConfig(chosen.Settings);
        // Saving here covers both callers, a new selection and a changed setting.
        memory.Save();
    }
}
