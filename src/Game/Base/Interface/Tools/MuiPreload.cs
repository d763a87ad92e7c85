namespace Veyra.Base.Interface;

/// <summary>Loads the most common panels in advance, so that the player doesn't wait when they first open.</summary>
public static class MuiPreload
{
    static readonly PanelEnum[] panels =
    [
        PanelEnum.HudDefault, PanelEnum.HudShared, PanelEnum.ModeMap, PanelEnum.BackTitle, PanelEnum.SupplyStore, PanelEnum.Cash,
        PanelEnum.Social, PanelEnum.Map,
        PanelEnum.NavHud, PanelEnum.Inventory, PanelEnum.Config, PanelEnum.Control, PanelEnum.Feedback, PanelEnum.PhoneDesktop,
        PanelEnum.PopUp, PanelEnum.Ping,
        PanelEnum.Reconnect,
    ];

    /// <summary>Loads the panels, together with the widgets of their folders.</summary>
    public static Task Preload() => UIManager.Preload(panels);
}
