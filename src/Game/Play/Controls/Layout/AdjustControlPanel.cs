/*
 * Lets the player drag and scale touch buttons, working on the shared dictionaries of
 * CustomizeKeysUtil until they are saved or dropped. OnOpen maps the buttons to their keys and
 * wires the toolbar; the first layout then records the defaults, loads the stored layout and opens
 * tab 0. After that, Press picks a button, Drag moves it and Release marks the layout as modified,
 * while the toolbar calls SetScale, ShowTab, AskReset and Quit. OnClose clears the shared data, so
 * whatever must survive has to be saved before it.
 */
using Engine.Interface;

namespace Veyra.Play.Controls;

/// <summary>The editor in which the player drags the buttons of a touch screen to new places and resizes them.</summary>
public sealed class AdjustControlPanel : UIPanel<AdjustControlView>
{
    static readonly KeyType[] ofRuns = [KeyType.Setting, KeyType.InGameMap];

    readonly Dictionary<KeyType, Element> keys = [];
    AdjustControlPopupWidget? tools;
    ControlPanel? controls;
    HudDefaultPanel? hud;
    KeyType selected;
    /// <summary>
    /// Offset from the button's centre to the pointer at the press. Without it the button would
    /// jump to centre itself under the finger.
    /// </summary>
    Vector2 grip;
    /// <summary>
    /// Both are -1 for none: no pointer is dragging, and the first layout has not been handled yet.
    /// </summary>
    int pointer = -1, tab = -1;
    bool isModified, hasMoved;

    /// <summary>
    /// Set this instead of the field, so that the toolbar's save button follows.
    /// </summary>
    bool IsModify
    {
        set
        {
            isModified = value;
            tools?.ShowSaveable(value);
        }
    }

    public override bool GoBack()
    {
        Quit();
        return true;
    }

    protected override async Task OnOpen()
    {
        if (UIManager.TryGetPanel(PanelEnum.Control, out controls))
            UIManager.Hide(PanelEnum.Control).Forget();
        if (UIManager.TryGetPanel(PanelEnum.HudDefault, out hud))
            hud!.OnStartAdjustControl();
        TakeInput<CommonUiMode>();
        tools = await UIManager.CreateWidget<AdjustControlPopupWidget>();
        // The panel may have lost its view during the await.
        if (tools == null || !HasView)
            return;
        View.adjustControlPopupGroup.Add(tools.RootElement!);
        tools.ScaleChanged = SetScale;
        tools.TabChanged = ShowTab;
        tools.Reset = AskReset;
        tools.Quit = Quit;
        // The order must be that of KeyType, since the loop below uses the key's number as the
        // index: Reload is 0 and ControlPopup, the last, is 15.
        Element[] buttons = [View.reloadButton, View.fire1Button, View.aimWeaponButton, View.fire2Button, View.jumpButton, View.dodgeButton,
            View.crouchButton, View.handheldWheelButton, View.joystickButton, View.settingButton, View.inGameMapButton, View.soundButton,
            View.micButton, View.poseWheelButton, View.defaultMapButton, View.adjustControlPopupGroup];
        for (var key = KeyType.Reload; key <= KeyType.ControlPopup; key++)
            keys[key] = buttons[(int)key];
        View.adjustControlCanvas.On<PointerDownEvent>(Press, onWayDown: true);
        View.adjustControlCanvas.On<PointerMoveEvent>(Drag, onWayDown: true);
        View.adjustControlCanvas.On<PointerUpEvent>(Release, onWayDown: true);
        View.adjustControlCanvas.On<GeometryChangedEvent>(OnLayout);
    }

    /// <summary>Stores the default positions, which are known after the first layout.</summary>
    void OnLayout(GeometryChangedEvent e)
    {
        // ShowTab(0) below sets the tab, so later layout changes can't overwrite the defaults with
        // places the player has chosen.
        if (tab >= 0)
            return;
        // Measure every button before placing any. Place takes a button out of its parent and
        // makes it absolute, which could shift those not yet measured.
        foreach (var (key, element) in keys)
        {
            var box = element.Box;
            CustomizeKeysUtil.SetDefault(key,
                new KeyPosition(box.X, box.Y, element.Resolved.Right, View.adjustControlCanvas.Box.Height - box.Bottom));
        }
        CenterTools();
        CustomizeKeysUtil.LoadData();
        PlaceAll();
        ShowTab(0);
    }

    /// <summary>Moves the toolbar to the middle of the screen, where the editor opens with it.</summary>
    void CenterTools()
    {
        var (element, canvas) = (keys[KeyType.ControlPopup], View.adjustControlCanvas);
        var place = (canvas.Box.Size - element.Box.Size) / 2;
        CustomizeKeysUtil.Place(canvas, element, new KeyPosition(place.X, place.Y, place.X, place.Y));
    }

    protected override void OnClose()
    {
        tools?.Clear();
        if (controls != null)
            UIManager.Show(PanelEnum.Control).Forget();
        hud?.OnEndAdjustControl();
        // Drops unsaved edits too, which is why quitting without saving needs no undo.
        CustomizeKeysUtil.Clear();
    }

    /// <summary>Switches between the buttons outside of loot runs and those in them. Shared buttons have one position for both.</summary>
    void ShowTab(int index)
    {
        if (index == tab)
            return;
        tab = index;
        // Switching tabs discards unsaved edits. PlaceAll must run while isModified is still true,
        // because just then it sends buttons without a stored position back to their defaults.
        if (isModified)
        {
            CustomizeKeysUtil.CurrentKeyPosition.Clear();
            CustomizeKeysUtil.CurrentKeyScale.Clear();
            CustomizeKeysUtil.LoadData();
            PlaceAll();
            IsModify = false;
        }
        foreach (var (key, element) in keys)
        {
            // Tab 0 shows the shared buttons and DefaultMap; tab 1 shows those of ofRuns, plus the
            // shared ones greyed out and not draggable. The toolbar is on both.
            var isShared = !ofRuns.Contains(key) && key is not (KeyType.DefaultMap or KeyType.ControlPopup);
            element.IsShown = isShared || key == KeyType.ControlPopup
                || ofRuns.Contains(key) == (tab == 1);
            element.SetClass("disable", isShared && tab == 1);
        }
        // The first selection has to be a button that can be edited on the tab.
        Select(tab == 0 ? KeyType.Fire_1 : KeyType.InGameMap);
    }

    void Select(KeyType key)
    {
        keys[selected].SetClass("selected", false);
        keys[selected = key].SetClass("selected", true);
        // A button without a stored scale counts as 100 percent. The toolbar can be moved but not
        // resized.
        tools!.ShowScale(CustomizeKeysUtil.CurrentKeyScale.GetValueOrDefault(key, 1) * 100, key != KeyType.ControlPopup);
    }

    void Press(PointerDownEvent e)
    {
        // One pointer drags at a time; further fingers are ignored until the first is released.
        if (pointer >= 0 || FindKey(e.Target) is not { } key)
            return;
        Select(key);
        pointer = e.PointerId;
        hasMoved = false;
        grip = e.Position - keys[key].WorldBox.Center;
        keys[key].BringToFront();
    }

    /// <summary>
    /// Returns the button to drag, or null. The toolbar can be dragged only by its background, since its buttons can be pressed.
    /// </summary>
    KeyType? FindKey(Element? hit)
    {
        // Climbs from the element that was hit to its parents. The buttons are compared before
        // IsStop is tested, so a movable button is found even if it stops the search itself.
        for (; hit != null; hit = hit.Parent)
        {
            foreach (var (key, element) in keys)
                if (element == hit)
                    return tab == 1 && element.HasClass("disable") ? null : key;
            if (hit.IsStop)
                return null;
        }
        return null;
    }

    void Drag(PointerMoveEvent e)
    {
        if (e.PointerId != pointer)
            return;
        hasMoved = true;
        var element = keys[selected];
        var canvas = View.adjustControlCanvas.WorldBox;
        var half = element.WorldBox.Size / 2;
        // Largest x of the centre. On a canvas 1920 wide, a button 200 wide may reach 1820, but
        // the joystick 960, so its centre stays in the left half.
        var right = selected == KeyType.Joystick ? canvas.Width / 2 : canvas.Width - half.X;
        // The outer Max keeps the upper bound from falling below the lower one when the button is
        // larger than the space left.
        var middle = Vector2.Clamp(e.Position - canvas.Position - grip, half,
            Vector2.Max(half, new Vector2(right, canvas.Height - half.Y)));
        // From the centre back to the top left corner: centre 500 and width 200 give Left 400 and
        // Right 600.
        var place = middle - element.Box.Size / 2;
        var position = new KeyPosition(place.X, place.Y, place.X + element.Box.Width, place.Y + element.Box.Height);
        CustomizeKeysUtil.Place(View.adjustControlCanvas, element, position);
        CustomizeKeysUtil.CurrentKeyPosition[selected] = position;
        element.SetClass("conflict", IsInTheWay(middle, MathF.Min(half.X, half.Y)));
    }

    /// <summary>Returns true if the dragged button overlaps another one. Buttons count as circles.</summary>
    bool IsInTheWay(Vector2 middle, float radius)
    {
        if (selected == KeyType.ControlPopup)
            return false;
        var corner = View.adjustControlCanvas.WorldBox.Position;
        // Circles with radii of 50 and 40 overlap when their centres are less than 90 apart.
        // Hidden buttons of the other tab don't count.
        foreach (var (key, element) in keys)
            if (key != selected && key != KeyType.ControlPopup && element.IsShown && element.WorldBox is var box
                && Vector2.Distance(box.Center - corner, middle) < radius + MathF.Min(box.Width, box.Height) / 2)
                return true;
        return false;
    }

    void Release(PointerUpEvent e)
    {
        if (e.PointerId != pointer)
            return;
        pointer = -1;
        keys[selected].SetClass("conflict", false);
        // A tap without movement just selects, so it leaves nothing to save.
        if (hasMoved)
            IsModify = true;
    }

    /// <summary>
    /// The toolbar sends percent and the layout stores factors: 150 becomes 1.5.
    /// </summary>
    void SetScale(float percent)
    {
        CustomizeKeysUtil.CurrentKeyScale[selected] = percent / 100;
        keys[selected].Style.Scale = new Vector2(percent / 100);
        IsModify = true;
    }

    void PlaceAll()
    {
        foreach (var (key, element) in keys)
        {
            // Without a stored position, a button stays where the layout put it, unless there are
            // edits to undo; then it returns to its default. The toolbar is left to CenterTools.
            if (key != KeyType.ControlPopup && (CustomizeKeysUtil.CurrentKeyPosition.TryGetValue(key, out var place) || isModified))
                CustomizeKeysUtil.Place(View.adjustControlCanvas, element, CustomizeKeysUtil.CurrentKeyPosition.ContainsKey(key) ? place
                    : CustomizeKeysUtil.GetDefault(key)!.Value);
            element.Style.Scale = new Vector2(CustomizeKeysUtil.CurrentKeyScale.GetValueOrDefault(key, 1));
        }
    }

    void AskReset() => PopupManager.Show(new PopupInfoConfirm
    {
        content = "#是否恢复为默认配置？", confirmText = "#确认", cancelText = "#取消", isShowCloseButton = false, cancelCallback = PopupManager.Hide,
        okCallback = () =>
        {
            PopupManager.Hide();
            // Overwrites the stored entries in memory with defaults. The reset still has to be
            // saved, hence IsModify below, and Select brings the slider back to the new scale.
            CustomizeKeysUtil.ResetAll();
            PlaceAll();
            CenterTools();
            Select(selected);
            IsModify = true;
        },
    });

    /// <summary>
    /// Also reached by GoBack. Either answer closes the panel; they differ in whether SaveData runs
    /// before OnClose clears the data.
    /// </summary>
    void Quit()
    {
        if (!isModified)
        {
            UIManager.Close(PanelEnum.AdjustControl).Forget();
            return;
        }
        PopupManager.Show(new PopupInfoConfirm
        {
            content = "#当前方案未保存，是否保存？", confirmText = "#保存退出", cancelText = "#不保存退出", closeCallback = PopupManager.Hide,
            okCallback = static () =>
            {
                PopupManager.Hide();
                CustomizeKeysUtil.SaveData();
                UIManager.Close(PanelEnum.AdjustControl).Forget();
            },
            cancelCallback = static () =>
            {
                PopupManager.Hide();
                UIManager.Close(PanelEnum.AdjustControl).Forget();
            },
        });
    }
}
