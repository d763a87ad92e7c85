using Engine.Interface;

namespace Veyra.Play.Tips;

/// <summary>Panel for the popups of <see cref="PopupManager"/>. It is invisible until <see cref="ShowNewPopUp"/> is called.</summary>
public sealed class PopUpPanel : UIPanel<PopUpView>
{
    PopUpDefaultWidget defaultPopUp = null!;

    public override bool GoBack() => false;

    public void ShowNewPopUp(PopupInfoBase info)
    {
        InputManager.EnterMode<PopupMode>();
        RootElement!.Style.Display = Display.Flex;
        defaultPopUp.SetPopUpInfo(info);
        defaultPopUp.RootElement!.Style.Display = Display.Flex;
        defaultPopUp.PlayShowMotion();
    }

    public void HideCurrentPopUp()
    {
        RootElement!.Style.Display = Display.None;
        InputManager.ExitMode<PopupMode>();
        defaultPopUp.OnHide();
        defaultPopUp.RootElement!.Style.Display = Display.None;
    }

    public void Decline() => defaultPopUp.Decline();

    protected override async Task OnOpen()
    {
        RootElement!.Picking = Picking.Position;
        defaultPopUp = await UIManager.CreateWidget<PopUpDefaultWidget>()
            ?? throw new InvalidOperationException("The frame of the popups is missing: build the content.");
        View.contentGroup.Add(defaultPopUp.RootElement!);
        defaultPopUp.RootElement!.Style.Display = Display.None;
    }

    protected override Task OnShow()
    {
        RootElement!.Style.Display = Display.None;
        return Task.CompletedTask;
    }
}
