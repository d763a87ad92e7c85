/*
 * Opens the large screens from buttons on the HUD and from input events. OnCreate hides the
 * buttons whose panel doesn't exist and binds both kinds of input; OnClear takes the same bindings
 * off. A button goes through Open, which only opens, while the events for inventory, career and
 * social toggle, so that the same key also closes the screen. The map differs: its button and its
 * input event share one handler.
 */
using Engine.Interface;
using Veyra.Framework.Manager;
using Veyra.Framework.Monitoring;
using Veyra.Framework.UI;
using Veyra.Gameplay.Modules.BigWorld;

namespace Veyra.Gameplay.Modules.UI;

/// The ways to the large screens. One that the game doesn't have yet has no button.
public sealed class HudFuctionWidget : UIWidget
{
    public override WidgetEnum Name => WidgetEnum.HudFuctionWidget;

    public override Type ViewType => typeof(HudFuctionWidgetView);

    HudFuctionWidgetView View => (HudFuctionWidgetView)_baseView!;

    protected override Task OnCreate()
    {
        View.backpackLabelLabelPro.fontSetId = View.careerLabelLabelPro.fontSetId = 13;
        // The panels are looked up once, at creation, so a panel that became known later would not
        // bring its button back.
        foreach (var (button, panel) in new[] { (View.backpackButton, PanelEnum.Inventory), (View.careerButton, PanelEnum.Career), (View.mapButton, PanelEnum.Map), (View.socialButton, PanelEnum.Social) })
            button.Style.Display = UIManager.HasPanel(panel) ? Display.Flex : Display.None;
        View.shopButton.Style.Display = Display.None;
        BindEvent();
        return Task.CompletedTask;
    }

    protected override void OnClear() => UnBindEvent();

    /// <summary>
    /// Each line here needs its twin in UnBindEvent. The input events belong to InputManager and
    /// not to the view, so a handler left there could still be called after the widget is cleared.
    /// </summary>
    void BindEvent()
    {
        View.backpackButton.onClick += PressBackpackButton;
        View.careerButton.onClick += PressCareerButton;
        View.mapButton.onClick += PressMapButton;
        View.socialButton.onClick += PressSocialButton;
        View.shopButton.onClick += OnOpenShopClick;
        InputManager.InputEvent.Subscribe(InputEventId.OpenInventory, OpenBackpackUI);
        InputManager.InputEvent.Subscribe(InputEventId.OpenCareer, OpenCareerUI);
        InputManager.InputEvent.Subscribe(InputEventId.OpenSocial, OpenSocialUI);
        InputManager.InputEvent.Subscribe(InputEventId.OpenMap, PressMapButton);
    }

    void UnBindEvent()
    {
        View.backpackButton.onClick -= PressBackpackButton;
        View.careerButton.onClick -= PressCareerButton;
        View.mapButton.onClick -= PressMapButton;
        View.socialButton.onClick -= PressSocialButton;
        View.shopButton.onClick -= OnOpenShopClick;
        InputManager.InputEvent.Unsubscribe(InputEventId.OpenInventory, OpenBackpackUI);
        InputManager.InputEvent.Unsubscribe(InputEventId.OpenCareer, OpenCareerUI);
        InputManager.InputEvent.Unsubscribe(InputEventId.OpenSocial, OpenSocialUI);
        InputManager.InputEvent.Unsubscribe(InputEventId.OpenMap, PressMapButton);
    }

    static void PressBackpackButton() => Open(PanelEnum.Inventory);

    static void PressCareerButton() => Open(PanelEnum.Career);

    static void PressMapButton()
    {
        // Posted for button and key alike, before Open checks whether the panel exists.
        Trace.PostEvent("MapOpen", $"{DayTimeManager.GetServerTimeSeconds()}");
        Open(PanelEnum.Map);
    }

    static void PressSocialButton() => Open(PanelEnum.Social);

    static void OnOpenShopClick() => Open(PanelEnum.Shop);

    static void OpenBackpackUI() => UIManager.TogglePanel(PanelEnum.Inventory);

    static void OpenCareerUI() => UIManager.TogglePanel(PanelEnum.Career);

    static void OpenSocialUI() => UIManager.TogglePanel(PanelEnum.Social);

    /// <summary>
    /// A panel that UIManager doesn't have is passed over silently. OpenPanel takes text, so the
    /// spelling of the enum member is what finds the panel.
    /// </summary>
    static void Open(PanelEnum panel)
    {
        if (UIManager.HasPanel(panel))
            UIManager.OpenPanel(panel.ToString());
    }
}
