/*
 * Lays out the road editor's interface in the constructor, shows it at once and reports what is
 * chosen there. The tool buttons go through Choose, which sets Kind and Way together, so picking a
 * tool of one sort drops the other. Say and ShowTools are called from outside to update the
 * messages and to switch between editing and driving. Setting IsAsking brings up the question
 * about unsaved work, and its two leaving buttons raise Left.
 */
using CitySim.Workshop;
using Engine.Interface;

namespace Veyra.Play.Workshop;

/// <summary>
/// The panels of the road editor: the available roads, the settings of the selected one, and the list of errors. While driving, only the
/// key hints are shown.
/// </summary>
sealed class WorkshopPanel
{
    internal const string Working =
        "Click: place the selected tool, or select a road if there is none (Esc)   Drag: move a road or one of its points   "
        + "Q E: rotate   Del: remove   Ctrl Z / Y: undo and redo   Ctrl S: save   Space: drive\n"
        + "W A S D, wheel and right button: move the camera   "
        + "Custom road, footpath or crossroad: click its points or ends, then press Enter\n"
        + "Selected road, at the mouse: P: add a point   O: remove one   L: extend the road   X: end it here   "
        + "J: join the roads that end around the mouse";

    internal const string Driving =
        "W A S D: walk and drive   F: enter or leave a car, take an item   Space: handbrake   0 to 9, left button: guns   "
        + "T, R: put up and remove test cars   Esc: back to the editor";

    readonly Root root = new() { CanvasHeight = 1080 };
    readonly Element left, question;
    readonly Label state, faults, help;
    /// <summary>
    /// The buttons of both sorts of tool. Choose finds the selected one by its caption, so the
    /// captions must stay equal to the enum names.
    /// </summary>
    readonly List<Button> kinds = [];
    readonly ThumbStick thumb = new();

    internal WorkshopPanel(Func<object, IEnumerable<(string Name, string Text, Action Pressed)>> buttonsFor)
    {
        root.AddSheet(Layouts.Sheet("UI/Common.css"));
        left = Plate.Add(root, 24, null, 290);
        // Pressing the selected tool again clears it. The lambda compares with Kind at the time of
        // the press, not when the button is made.
        foreach (var kind in Enum.GetValues<RoadSegmentType>())
            kinds.Add(Plate.AddButton(left, $"{kind}", () => Choose(Kind == kind ? null : kind)));
        // Only these two ways get a button. Choosing either passes null as the kind, so no road
        // type stays selected.
        foreach (var way in new[] { DrawnWay.Footpath, DrawnWay.OwnPath })
            kinds.Add(Plate.AddButton(left, $"{way}", () => Choose(null, Way == way ? DrawnWay.None : way)));
        Plate.AddButton(left, "Test grounds", () => GroundsWanted?.Invoke()).Style.MarginTop = 24;
        var frame = Plate.Add(root, null, 24, 520);
        var list = new ScrollView();
        list.Style.MaxHeight = 850;
        frame.Add(list);
        // Rows go into the scrolled content, but the editor hides the whole frame when it has
        // nothing to show.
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
        (thumb.Style.Left, thumb.Style.Bottom, thumb.IsShown) = (80, 120, false);
        root.Add(thumb);
        Roots.Show(root);
    }

    /// <summary>
    /// Raised by the button for the test grounds. The panel itself changes nothing then.
    /// </summary>
    internal event Action? GroundsWanted;

    /// <summary>Raised when the editor is closed. The argument tells whether to save the changes.</summary>
    internal event Action<bool>? Left;

    internal SettingsEditor Editor { get; }

    /// <summary>Type of road that the next click places, or null to select and move existing roads.</summary>
    internal RoadSegmentType? Kind { get; private set; }

    /// <summary>Way that the next clicks draw.</summary>
    internal DrawnWay Way { get; private set; }

    /// <summary>
    /// The visibility of the question is the state itself, so no separate flag can disagree with
    /// it.
    /// </summary>
    internal bool IsAsking
    {
        get => question.IsShown;
        set => question.IsShown = value;
    }

    /// <summary>
    /// Highlights the button of the new tool: Choose(null, DrawnWay.Footpath) selects the one
    /// captioned "Footpath". Without a kind or way no caption matches, and all the buttons lose the
    /// mark.
    /// </summary>
    internal void Choose(RoadSegmentType? kind, DrawnWay way = DrawnWay.None)
    {
        (Kind, Way) = (kind, way);
        foreach (var button in kinds)
            button.SetClass("selected", button.Text == (way == DrawnWay.None ? $"{kind}" : $"{way}"));
    }

    /// <summary>Shows each kind of fault once, because most fields have many roads that simply end.</summary>
    internal void Say(IReadOnlyList<FieldFault> found, string news)
    {
        faults.Text = string.Join("   ", found.Select(static fault => fault.Text).Distinct());
        state.Text = news;
        foreach (var label in new[] { state, faults })
            label.IsShown = label.Text != "";
    }

    /// <summary>
    /// Switches between editing, when isShown is true, and driving. Driving empties the settings
    /// editor, and coming back doesn't fill it again: that takes another call of Editor.Show. The
    /// stick appears only while driving on a mobile platform.
    /// </summary>
    internal void ShowTools(bool isShown, string words)
    {
        left.IsShown = isShown;
        thumb.IsShown = !isShown && Define.platformType == EPlatformType.Mobile;
        if (!isShown)
            Editor.Show(null);
        help.Text = words;
    }

    internal void Hide() => Roots.Hide(root);

    /// <summary>
    /// Closes the question before raising Left, so a handler finds IsAsking false and may set it
    /// again. "Stay" doesn't come through here and raises nothing.
    /// </summary>
    void Answer(bool saves)
    {
        IsAsking = false;
        Left?.Invoke(saves);
    }
}
