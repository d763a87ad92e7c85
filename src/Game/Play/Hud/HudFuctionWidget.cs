using Engine.Interface;

namespace Veyra.Play.Hud;

/// The ways to the large screens, as long as there is a pointer to press them. One that the game doesn't have yet has no button.
public sealed class HudFuctionWidget : UIWidget<HudFuctionWidgetView>
{
    protected override Task OnCreate()
    {
        View.backpackLabelLabelPro.fontSetId = View.careerLabelLabelPro.fontSetId = 13;
        foreach (var (button, panel) in new[] { (View.backpackButton, PanelEnum.Inventory), (View.careerButton, PanelEnum.Career),
            (View.mapButton, PanelEnum.Map), (View.socialButton, PanelEnum.Social) })
            button.Style.Display = UIManager.HasPanel(panel) ? Display.Flex : Display.None;
        ShowMall();
        Listen(InventoryEvents.UpdateCurrencyAmount, ShowMall);
        View.backpackButton.onClick += PressBackpackButton;
        View.careerButton.onClick += PressCareerButton;
        View.mapButton.onClick += PressMapButton;
        View.socialButton.onClick += PressSocialButton;
        View.shopButton.onClick += OnOpenShopClick;
        ListenInput(InputEventId.OpenInventory, OpenBackpackUI);
        ListenInput(InputEventId.OpenCareer, OpenCareerUI);
        ListenInput(InputEventId.OpenSocial, OpenSocialUI);
        // He finds his team there, and whom to ask into it.
        ListenInput(InputEventId.OpenTeamPanel, OpenSocialUI);
        ListenInput(InputEventId.OpenMap, PressMapButton);
        ListenInput(InputEventId.OpenAttribute, static () => UIManager.TogglePanel(PanelEnum.NearbyPlayers));
        return Task.CompletedTask;
    }

    protected override void OnUpdate(float deltaTime)
    {
        var isShown = CursorManager.CursorVisible || Define.platformType == EPlatformType.Mobile;
        RootElement!.Style.Display = isShown ? Display.Flex : Display.None;
    }

    /// For who has diamonds to spend.
    void ShowMall() => View.shopButton.Style.Display =
        UIManager.HasPanel(PanelEnum.Shop) && MoneyManager.GetMoney(Config.ConfigEnum.MoneyType.Diamond) > 0 ? Display.Flex : Display.None;

    static void PressBackpackButton() => Open(PanelEnum.Inventory);

    static void PressCareerButton() => Open(PanelEnum.Career);

    static void PressMapButton()
    {
        Trace.PostEvent("MapOpen", $"{DayTimeManager.GetServerTimeSeconds()}");
        Open(PanelEnum.Map);
    }

    static void PressSocialButton() => Open(PanelEnum.Social);

    static void OnOpenShopClick() => Open(PanelEnum.Shop);

    /// While he aims, the same key changes how he fires.
    internal static void OpenBackpackUI()
    {
        if (PlayerManager.Controller.Alive() is not { GunFightComp.Aiming: true })
            UIManager.TogglePanel(PanelEnum.Inventory);
    }

    static void OpenCareerUI() => UIManager.TogglePanel(PanelEnum.Career);

    static void OpenSocialUI() => UIManager.TogglePanel(PanelEnum.Social);

    static void Open(PanelEnum panel)
    {
        if (UIManager.HasPanel(panel))
            UIManager.OpenPanel(panel.ToString());
    }
}
