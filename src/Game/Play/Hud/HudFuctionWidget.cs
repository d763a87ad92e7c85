namespace Veyra.Play.Hud;

/// <summary>
/// Buttons that open the large screens. They are shown while the cursor is visible. Buttons whose panel doesn't exist are hidden.
/// </summary>
public sealed class HudFuctionWidget : UIWidget<HudFuctionWidgetView>
{
    protected override Task OnCreate()
    {
        View.backpackLabelLabelPro.fontSetId = View.careerLabelLabelPro.fontSetId = 13;
        foreach (var (button, panel) in new[] { (View.backpackButton, PanelEnum.Inventory), (View.careerButton, PanelEnum.Career),
            (View.mapButton, PanelEnum.Map), (View.socialButton, PanelEnum.Social) })
            button.IsShown = UIManager.HasPanel(panel);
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
        // The key for the team opens the social screen, which also contains the team and the players who can be invited.
        ListenInput(InputEventId.OpenTeamPanel, OpenSocialUI);
        ListenInput(InputEventId.OpenMap, PressMapButton);
        ListenInput(InputEventId.OpenAttribute, static () => UIManager.TogglePanel(PanelEnum.NearbyPlayers));
        return Task.CompletedTask;
    }

    protected override void OnUpdate(float deltaTime)
    {
        var isShown = CursorManager.CursorVisible || Define.platformType == EPlatformType.Mobile;
        RootElement!.IsShown = isShown;
    }

    /// <summary>Shows the button of the shop if the player has diamonds.</summary>
    void ShowMall() => View.shopButton.IsShown =
        UIManager.HasPanel(PanelEnum.Shop) && MoneyManager.GetMoney(Config.ConfigEnum.MoneyType.Diamond) > 0;

    static void PressBackpackButton() => Open(PanelEnum.Inventory);

    static void PressCareerButton() => Open(PanelEnum.Career);

    static void PressMapButton()
    {
        Trace.PostEvent("MapOpen", $"{DayTimeManager.GetServerTimeSeconds()}");
        Open(PanelEnum.Map);
    }

    static void PressSocialButton() => Open(PanelEnum.Social);

    static void OnOpenShopClick() => Open(PanelEnum.Shop);

    /// <summary>Opens or closes the bag. While the player aims a gun, the same key changes the gun's fire mode instead.</summary>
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
