/*
 * Shows popups in a single reused widget, `_defaultPopUp`, which `OnOpen` creates and the other
 * methods rely on. `ShowNewPopUp` enters the popup input mode and `HideCurrentPopUp` leaves it, so
 * the two belong in pairs. `PopupManager` pairs them and decides which popup comes next.
 */
using Engine.Interface;
using Veyra.Framework.Manager;
using Veyra.Framework.UI;

namespace Veyra.Gameplay.Modules.UI;

/// One frame that takes the shape of whatever popup is shown. Only `ShowNewPopUp` makes it visible.
public sealed class PopUpPanel : UIPanel
{
    PopUpDefaultWidget _defaultPopUp = null!;

    public override PanelEnum Name => PanelEnum.PopUp;

    public override Type ViewType => typeof(PopUpView);

    public void ShowNewPopUp(PopupInfoBase info)
    {
        InputManager.EnterMode<PopupMode>();
        RootElement!.Style.Display = Display.Flex;
        // The widget is still hidden from the last time, so it is filled before it is seen.
        _defaultPopUp.SetPopUpInfo(info);
        _defaultPopUp.RootElement!.Style.Display = Display.Flex;
        _defaultPopUp.PlayShowMotion();
    }

    public void HideCurrentPopUp()
    {
        RootElement!.Style.Display = Display.None;
        InputManager.ExitMode<PopupMode>();
        _defaultPopUp.OnHide();
        _defaultPopUp.RootElement!.Style.Display = Display.None;
    }

    public void Decline() => _defaultPopUp.Decline();

    protected override async Task OnOpen()
    {
        RootElement!.Picking = Picking.Position;
        // Without the frame no popup could be shown, so opening fails here rather than at the
        // first popup.
        _defaultPopUp = await UIManager.CreateWidget<PopUpDefaultWidget>() ?? throw new InvalidOperationException("The frame of the popups is missing: build the content.");
        ((PopUpView)_baseView!).contentGroup.Add(_defaultPopUp.RootElement!);
        _defaultPopUp.RootElement!.Style.Display = Display.None;
    }

    protected override Task OnShow()
    {
        RootElement!.Style.Display = Display.None;
        return Task.CompletedTask;
    }
}
