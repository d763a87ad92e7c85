using CitySim.Workshop;
using Engine.Interface;

namespace Veyra.Play.Workshop;

/// What one can lay, the settings of what is chosen, and what is wrong. While one is among his cars, only the words stay.
sealed class WorkshopPanel
{
    internal const string Working = "Click: lay, or choose when nothing is picked at the left (Esc)   Drag: move it, or a point of a road   Q E: turn   Del: remove   Ctrl Z / Y: back and forth   "
        + "Ctrl S: save   Space: drive\nW A S D, wheel and right button: look around   A road, footpath or crossroad of your own: click its points or ends, Enter is the last\n"
        + "The chosen road at the mouse: P: one more point   O: one less   L: lead it on to here   X: let it end here",
        Driving = "W A S D: walk and drive   F: into a car and out   Space: handbrake   0 to 9, left button: guns   Esc: back to work";

    readonly Root root = new() { CanvasHeight = 1080 };
    readonly Element left, question;
    readonly Label state, faults, help;
    readonly List<Button> kinds = [];
    readonly ThumbStick thumb = new();

    internal WorkshopPanel(Func<object, IEnumerable<(string Name, string Text, Action Pressed)>> buttonsFor)
    {
        root.AddSheet(Layouts.Sheet("UI/Common.css"));
        left = Plate.Add(root, 24, null, 290);
        foreach (var kind in Enum.GetValues<RoadSegmentType>())
            kinds.Add(Plate.AddButton(left, $"{kind}", () => Choose(Kind == kind ? null : kind)));
        kinds.Add(Plate.AddButton(left, nameof(Footpath), () => Choose(null, isFootpath: !IsFootpath)));
        Plate.AddButton(left, "Test grounds", () => GroundsWanted?.Invoke()).Style.MarginTop = 24;
        var frame = Plate.Add(root, null, 24, 460);
        var list = new ScrollView();
        list.Style.MaxHeight = 850;
        frame.Add(list);
        Editor = new SettingsEditor(list.ContentContainer, frame) { ButtonsFor = buttonsFor };
        var words = Plate.Add(root, 338, null, null);
        words.Picking = Picking.Ignore;
        (words.Style.Top, words.Style.Bottom) = (null, 24);
        Plate.Pad(words);
        (state, faults, help) = (Plate.AddNote(words), Plate.AddNote(words), Plate.AddNote(words, Working));
        question = Plate.Add(root, 700, null, 520);
        question.Style.Top = 400;
        Plate.Pad(question);
        Plate.AddNote(question, "What you have laid isn't saved.");
        Plate.AddButton(question, "Save and leave", () => Answer(true));
        Plate.AddButton(question, "Leave without it", () => Answer(false));
        Plate.AddButton(question, "Stay", () => IsAsking = false);
        IsAsking = false;
        (thumb.Style.Left, thumb.Style.Bottom, thumb.Style.Display) = (80, 120, Display.None);
        root.Add(thumb);
        Roots.Show(root);
    }

    internal event Action? GroundsWanted;

    /// He leaves, and wants his work saved or not.
    internal event Action<bool>? Left;

    internal SettingsEditor Editor { get; }

    /// What the next click lays. Null to choose and move what is there.
    internal RoadSegmentType? Kind { get; private set; }

    /// <summary>The next clicks draw a footpath.</summary>
    internal bool IsFootpath { get; private set; }

    internal bool IsAsking
    {
        get => question.Style.Display != Display.None;
        set => question.Style.Display = value ? Display.Flex : Display.None;
    }

    internal void Choose(RoadSegmentType? kind, bool isFootpath = false)
    {
        (Kind, IsFootpath) = (kind, isFootpath);
        foreach (var button in kinds)
            button.SetClass("selected", button.Text == (isFootpath ? nameof(Footpath) : $"{kind}"));
    }

    internal void Say(IReadOnlyList<FieldFault> found, string news)
    {
        faults.Text = string.Join("   ", found.Take(4).Select(static fault => fault.Text));
        state.Text = news;
        foreach (var label in new[] { state, faults })
            label.Style.Display = label.Text == "" ? Display.None : Display.Flex;
    }

    internal void ShowTools(bool isShown, string words)
    {
        left.Style.Display = isShown ? Display.Flex : Display.None;
        thumb.Style.Display = isShown || Define.platformType != EPlatformType.Mobile ? Display.None : Display.Flex;
        if (!isShown)
            Editor.Show(null);
        help.Text = words;
    }

    internal void Hide() => Roots.Hide(root);

    void Answer(bool saves)
    {
        IsAsking = false;
        Left?.Invoke(saves);
    }
}
