/*
 * Holds shared event objects, so that senders and listeners need no reference to each other. The
 * panel and audio events carry a string, while the cursor events carry no data. Being static, they
 * keep their listeners until these are removed.
 */
namespace Veyra.Base.Interface;

/// <summary>Events of the panels and the mouse cursor.</summary>
public static class InterfaceEvents
{
    public static readonly Event<string> PanelOpen = new("PanelOpen");
    public static readonly Event<string> PanelClosed = new("PanelClosed");
    public static readonly Event<string> OpenPanelAudio = new("OpenPanelAudio");
    public static readonly Event<string> ClosePanelAudio = new("ClosePanelAudio");
    public static readonly Event<string> ShowPanelAudio = new("ShowPanelAudio");
    public static readonly Event<string> HidePanelAudio = new("HidePanelAudio");
    public static readonly Event ShowCursor = new("ShowCursor");
    public static readonly Event HideCursor = new("HideCursor");
    public static readonly Event SwitchCursorState = new("SwitchCursorState");
}
