using CitySim.Workshop;
using Engine.Interface;

namespace Veyra.Play.Workshop;

/// What one can lay, the settings of what is chosen, and what is wrong.
sealed class WorkshopPanel
{
    const string Help = "Click: lay or choose   Drag: move   Q E: turn   Del: remove   Ctrl Z / Y: back and forth   Ctrl S: save   Space: drive\n"
        + "W A S D, wheel and right button: look around   A road of your own: click its points, Enter ends it";

    readonly Root root = new() { CanvasHeight = 1080 };
    readonly Label faults = new(), state = new();
    readonly List<Button> kinds = [];

    internal WorkshopPanel()
    {
        root.AddSheet(Layouts.Sheet("UI/Common.css"));
        var left = AddPlate(24, null, 290);
        foreach (var kind in Enum.GetValues<RoadSegmentType>().Where(static kind => kind != RoadSegmentType.CustomSegment))
        {
            var button = new Button { Text = $"{kind}" };
            button.AddClass("button");
            button.Style.Height = 38;
            button.Style.FontSize = 15;
            button.Clicked += () => Choose(Kind == kind ? null : kind);
            kinds.Add(button);
            left.Add(button);
        }
        Editor = new SettingsEditor(AddPlate(null, 24, 460));
        var words = AddPlate(338, null, null);
        words.Picking = Picking.Ignore;
        words.Style.Top = null;
        words.Style.Bottom = 24;
        words.Style.PaddingLeft = words.Style.PaddingRight = words.Style.PaddingTop = words.Style.PaddingBottom = 16;
        foreach (var label in new[] { state, faults, new Label { Text = Help } })
        {
            label.AddClass("note");
            label.Style.WhiteSpace = WhiteSpace.Normal;
            label.Picking = Picking.Ignore;
            words.Add(label);
        }
        Roots.Show(root);
    }

    internal SettingsEditor Editor { get; }

    /// What the next click lays. Null to choose and move what is there.
    internal RoadSegmentType? Kind { get; private set; }

    internal void Choose(RoadSegmentType? kind)
    {
        Kind = kind;
        foreach (var button in kinds)
            button.SetClass("selected", button.Text == $"{kind}");
    }

    internal void Say(IReadOnlyList<FieldFault> found, string news)
    {
        faults.Text = string.Join("   ", found.Take(4).Select(static fault => fault.Text));
        state.Text = news;
    }

    internal void Hide() => Roots.Hide(root);

    Element AddPlate(float? left, float? right, float? width)
    {
        var plate = new Element();
        plate.AddClass("plate");
        plate.Style.Position = Position.Absolute;
        plate.Style.Top = 24;
        plate.Style.Width = width;
        if (left is { } fromLeft)
            plate.Style.Left = fromLeft;
        if (right is { } fromRight)
            plate.Style.Right = fromRight;
        root.Add(plate);
        return plate;
    }
}
