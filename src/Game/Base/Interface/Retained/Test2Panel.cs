/*
 * Connects the controls of its view to a line of text. InitEx fetches the view and links the
 * scrollbar to the list, then BindUIEvents adds listeners that report each event through Say.
 * OnInit calls them in this order, so the listeners can rely on the view.
 */
using Engine.Drawing;

namespace RUI;

/// <summary>Demonstrates the controls that <see cref="TestPanel"/> doesn't have, and shows the events they raise.</summary>
public sealed class Test2Panel : PanelBase
{
    Test2PanelView view = null!;

    /// <summary>Template of the group with the buttons.</summary>
    public Engine.Template? Group { get; set; }

    protected override void InitEx()
    {
        view = Get<Test2PanelView>()!;
        view.Bar!.Scrolled = view.List;
        view.Picture!.Texture = Texture.White;
        // The group's buttons are already bound when InstanceGroup returns, but CancelCallback is
        // read at each click, so it can be set here.
        if (Group != null && UI.InstanceGroup<TestGroup>(this, Group) is { } buttons)
            buttons.CancelCallback = static () => UI.ClosePanel(PanelEnum.Test2Panel);
    }

    protected override void BindUIEvents()
    {
        UIEvent.AddEventListener(view.Choice!.onValueChanged, chosen => Say($"{view.Choice.Options[chosen]}"));
        UIEvent.AddEventListener(view.OtherChoice!.OnDropdownShow, _ => Say("open"));
        UIEvent.AddEventListener(view.OtherChoice.OnDropdownCancel, _ => Say("closed"));
        UIEvent.AddEventListener(view.Bar!.onValueChanged, share => Say($"{share:0%}"));
    }

    void Say(string text) => view.Said!.Text = text;
}
