/*
 * Shows a popup at once, replacing the one that is open. OnOpen creates one hidden widget for each
 * kind, and ShowNewPopup offers the info to them until one accepts it. The field curShowWidget is
 * the shared state: it is set exactly while a popup is open and has the input, and
 * HideCurrentPopup clears it.
 */
using Engine.Interface;

namespace Veyra.Play.Tips;

/// <summary>Shows popups that don't wait in the queue of <see cref="PopupManager"/>. Each kind has a widget of its own.</summary>
public sealed class PopUpsPanel : UIPanel<PopUpsView>
{
    /// <summary>
    /// The order doesn't matter, since each widget accepts a different sealed info type.
    /// </summary>
    static readonly Type[] kinds =
        [typeof(PopUpConfirmWidget), typeof(PopUpResultWidget), typeof(PopUpResultTitleWidget), typeof(PopUpPictureWidget),
            typeof(PopUpConfirmTitleWidget)];

    readonly List<IPopUpWidget> widgets = [];
    IPopUpWidget? curShowWidget;

    public override bool GoBack()
    {
        // Read before hiding, which clears the field; the result tells whether there was a popup
        // to close.
        var isAsked = curShowWidget != null;
        HideCurrentPopup();
        return isAsked;
    }

    public void ShowNewPopup(PopupInfoBase info)
    {
        // The previous popup returns the input before the new one takes it, so the two calls stay
        // paired.
        HideCurrentPopup();
        // Show is both test and action: it returns false for a foreign kind, and the first widget
        // that accepts the info is already filled and visible.
        curShowWidget = widgets.Find(widget => widget.Show(info));
        if (curShowWidget == null)
            return;
        TakeInput<PopupMode>(showsCursor: false);
        RootElement!.IsShown = true;
    }

    public void ShowConfirmPopup(PopupInfoConfirm info) => ShowNewPopup(info);

    public void ShowConfirmTitlePopup(PopupInfoConfirmTitle info) => ShowNewPopup(info);

    public void ShowPicturePopup(PopupInfoPicture info) => ShowNewPopup(info);

    public void ShowResultPopup(PopupInfoResult info) => ShowNewPopup(info);

    public void ShowResultTitlePopup(PopupInfoResultTitle info) => ShowNewPopup(info);

    public void HideCurrentPopup()
    {
        // Makes repeated calls harmless; without it, GoBack or OnClose would return input that no
        // popup had taken.
        if (curShowWidget == null)
            return;
        RootElement!.IsShown = false;
        ReturnInput();
        curShowWidget.Hide();
        curShowWidget = null;
    }

    protected override async Task OnOpen()
    {
        RootElement!.Picking = Picking.Position;
        // A kind whose widget can't be created is left out, and ShowNewPopup then shows nothing
        // for it.
        foreach (var kind in kinds)
            if (await UIManager.CreateWidget(kind) is IPopUpWidget widget)
            {
                View.conGroup.Add(widget.RootElement!);
                widget.Hide();
                widgets.Add(widget);
            }
    }

    protected override Task OnShow()
    {
        // A popup that is already open stays visible when the panel is shown.
        if (curShowWidget == null)
            RootElement!.IsShown = false;
        return Task.CompletedTask;
    }

    protected override void OnClose() => HideCurrentPopup();

    protected override void OnClear() => MuiUtil.ClearWidgets(widgets);
}
