using Engine.Interface;

namespace Veyra.Play.Tips;

/// <summary>
/// Shows an offer or a phone call, one at a time. Above a screen, all open questions are here: strips between its title and the player's
/// money, one below the other.
/// </summary>
public sealed class LittlePopPanel : UIPanel<LittlePopView>
{
    LittlePopConfirmWidget? confirmWidget;
    LittlePopPhoneIncomingWidget? incoming;
    LittlePopPhoneCallingWidget? calling;

    /// <summary>The element that holds the cards; null while the panel is closed.</summary>
    internal static Element? Cards => UIManager.TryGetPanel<LittlePopPanel>(PanelEnum.LittlePop, out var panel) && panel!.HasView
        ? panel.View.littlePopScrollView.content : null;

    /// <summary>Lower edge of the strips above a screen, in canvas pixels; 0 if there are none.</summary>
    internal static float Bottom => UIManager.HasFullScreen() && Cards?.WorldBox is { Height: > 0 } box ? box.Bottom : 0;

    public override bool GoBack() => confirmWidget?.Decline() == true;

    public void ShowConfirm(LittlePopInfo info)
    {
        if (confirmWidget == null)
            return;
        ClearCurLittlePop();
        AudioManager.PlayMessageSound();
        confirmWidget.SetInfo(info);
        confirmWidget.IsShown = true;
    }

    /// <summary>Shows a call from a contact, and its keys if the player is asked to answer it.</summary>
    public void ShowIncoming(int contactId, bool isAsked)
    {
        if (incoming == null)
            return;
        ClearCurLittlePop();
        incoming.SetCallerInfo(contactId, isAsked);
        incoming.IsShown = true;
    }

    public void ShowCalling(int contactId)
    {
        if (calling == null)
            return;
        ClearCurLittlePop();
        calling.SetCallingInfo(contactId);
        calling.IsShown = true;
    }

    public void ClearCurLittlePop()
    {
        if (incoming is { IsShown: true })
            incoming.IsShown = false;
        if (calling is { IsShown: true })
            calling.IsShown = false;
        if (confirmWidget == null)
            return;
        confirmWidget.End();
        confirmWidget.IsShown = false;
    }

    protected override async Task OnOpen()
    {
        // Empty areas around the offers don't receive clicks.
        var list = View.littlePopScrollView;
        foreach (var around in new[] { list, list.Viewport, list.content })
            around.Picking = Picking.Ignore;
        confirmWidget = await UIManager.CreateWidget<LittlePopConfirmWidget>();
        if (confirmWidget == null)
            return;
        list.AddElement(confirmWidget.RootElement!);
        confirmWidget.IsShown = false;
        incoming = await UIManager.CreateWidget<LittlePopPhoneIncomingWidget>();
        calling = await UIManager.CreateWidget<LittlePopPhoneCallingWidget>();
        if (incoming == null || calling == null)
            return;
        list.AddElement(incoming.RootElement!);
        list.AddElement(calling.RootElement!);
        incoming.IsShown = calling.IsShown = false;
        incoming.Accepted = static caller => EventManager.SendEvent(TipEvents.CallAccepted, caller);
        Listen(TipEvents.CallAccepted, ShowCalling);
        calling.HungUp = () =>
        {
            ClearCurLittlePop();
            EventManager.SendEvent(TipEvents.HungUp);
        };
    }

    protected override void OnClear()
    {
        ClearCurLittlePop();
        confirmWidget?.Clear();
        incoming?.Clear();
        calling?.Clear();
    }

    protected override void OnUpdate(float deltaTime)
    {
        RootElement!.Style.Opacity = Attention.IsElsewhere ? 0 : 1;
        RootElement.SetClass("covered", UIManager.HasFullScreen());
        calling?.Update(deltaTime);
        if (confirmWidget is not { IsShown: true } widget)
            return;
        widget.Update(deltaTime);
        if (!widget.IsValid)
            widget.IsShown = false;
    }
}
