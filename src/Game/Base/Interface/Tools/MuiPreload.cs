namespace Veyra.Base.Interface;

/// Reads ahead what the city shows soon, so that no screen makes him wait when it first opens.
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

    /// With the widgets that lie beside them.
    public static Task Preload() => UIManager.Preload(panels);
}
