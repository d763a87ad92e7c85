/*
 * Keeps one widget for each listed kind of popup and shows the one that fits the info it is given.
 * `OnOpen` creates the widgets hidden; `ShowNewPopup` hides the current popup, then offers the new
 * info to the widgets in turn. `_curShowWidget` tells whether a popup is up, and so keeps entering
 * and leaving the input mode in balance. Nothing waits here: a new popup replaces the one before
 * it.
 */
using Engine.Interface;
using Veyra.Framework.Manager;
using Veyra.Framework.UI;

namespace Veyra.Gameplay.Modules.UI;

/// Popups with a frame of its own for each kind, for features that show one without the row of `PopupManager`.
public sealed class PopUpsPanel : UIPanel
{
    /// <summary>
    /// A new kind of popup needs its widget here, or `ShowNewPopup` finds none that takes it.
    /// </summary>
    static readonly Type[] kinds =
        [typeof(PopUpConfirmWidget), typeof(PopUpResultWidget), typeof(PopUpResultTitleWidget), typeof(PopUpPictureWidget), typeof(PopUpConfirmTitleWidget)];

    readonly List<PopUpWidget> widgets = [];
    PopUpWidget? _curShowWidget;

    public override PanelEnum Name => PanelEnum.PopUps;

    public override Type ViewType => typeof(PopUpsView);

    public void ShowNewPopup(PopupInfoBase info)
    {
        HideCurrentPopup();
        // The search does the showing too: a widget turns down a foreign kind untouched, and the
        // one that returns true is already filled and visible. A `PopupInfoResult` is refused by
        // the confirm widget and taken by the result widget.
        _curShowWidget = widgets.Find(widget => widget.Show(info));
        if (_curShowWidget == null)
            return;
        InputManager.EnterMode<PopupMode>();
        RootElement!.Style.Display = Display.Flex;
    }

    public void ShowConfirmPopup(PopupInfoConfirm info) => ShowNewPopup(info);

    public void ShowConfirmTitlePopup(PopupInfoConfirmTitle info) => ShowNewPopup(info);

    public void ShowPicturePopup(PopupInfoPicture info) => ShowNewPopup(info);

    public void ShowResultPopup(PopupInfoResult info) => ShowNewPopup(info);

    public void ShowResultTitlePopup(PopupInfoResultTitle info) => ShowNewPopup(info);

    public void HideCurrentPopup()
    {
        if (_curShowWidget == null)
            return;
        RootElement!.Style.Display = Display.None;
        InputManager.ExitMode<PopupMode>();
        _curShowWidget.Hide();
        _curShowWidget = null;
    }

    protected override async Task OnOpen()
    {
        RootElement!.Picking = Picking.Position;
        foreach (var kind in kinds)
            if (await UIManager.CreateWidget(kind) is PopUpWidget widget)
            {
                ((PopUpsView)_baseView!).conGroup.Add(widget.RootElement!);
                widget.Hide();
                widgets.Add(widget);
            }
    }

    protected override Task OnShow()
    {
        // A popup set before the panel is shown must stay visible.
        if (_curShowWidget == null)
            RootElement!.Style.Display = Display.None;
        return Task.CompletedTask;
    }

    /// <summary>
    /// Leaves the popup input mode if a popup is still up when the panel closes.
    /// </summary>
    protected override void OnClose() => HideCurrentPopup();

    protected override void OnClear() => MuiUtil.ClearWidgets(widgets);
}
