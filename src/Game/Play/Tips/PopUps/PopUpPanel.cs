/*
 * Hosts the single popup frame that PopupManager fills, one popup at a time. ShowNewPopUp takes
 * the input and shows the frame, and HideCurrentPopUp undoes both, so the manager calls them in
 * pairs. Queueing stays with the manager.
 */
using Engine.Interface;

namespace Veyra.Play.Tips;

/// <summary>Panel for the popups of <see cref="PopupManager"/>. It is invisible until <see cref="ShowNewPopUp"/> is called.</summary>
public sealed class PopUpPanel : UIPanel<PopUpView>
{
    PopUpDefaultWidget defaultPopUp = null!;

    /// <summary>
    /// Closes nothing: hiding the popup here would leave it set as shown in PopupManager, and the
    /// queue would stop.
    /// </summary>
    public override bool GoBack() => false;

    public void ShowNewPopUp(PopupInfoBase info)
    {
        TakeInput<PopupMode>(showsCursor: false);
        RootElement!.IsShown = true;
        defaultPopUp.SetPopUpInfo(info);
        defaultPopUp.RootElement!.IsShown = true;
        defaultPopUp.PlayShowMotion();
    }

    public void HideCurrentPopUp()
    {
        RootElement!.IsShown = false;
        ReturnInput();
        // PopupManager still counts this popup as shown here, so a popup requested by the callback
        // joins the queue and opens after this method.
        defaultPopUp.OnHide();
        defaultPopUp.RootElement!.IsShown = false;
    }

    public void Decline() => defaultPopUp.Decline();

    protected override async Task OnOpen()
    {
        RootElement!.Picking = Picking.Position;
        defaultPopUp = await UIManager.CreateWidget<PopUpDefaultWidget>()
            ?? throw new InvalidOperationException("The frame of the popups is missing: build the content.");
        View.contentGroup.Add(defaultPopUp.RootElement!);
        defaultPopUp.RootElement!.IsShown = false;
    }

    protected override Task OnShow()
    {
        // Showing the panel alone must not reveal an empty popup; ShowNewPopUp makes the root
        // visible.
        RootElement!.IsShown = false;
        return Task.CompletedTask;
    }
}
