using Engine;
using Engine.Interface;
using Veyra.Framework.Core;
using Veyra.Framework.Lib;
using Veyra.Framework.Manager;
using Veyra.Framework.UI;
using Veyra.Gameplay.Modules.BigWorld;

namespace Veyra.Gameplay.Modules.UI;

/// What the player can do on foot, each with its key.
[StandIn("weapons and their crosshair, the wheel of things in hand, offers to drive, the stick of touch screens")]
public sealed class ControlPanel : UIPanel
{
    const float SprintTime = 0.2f;

    int _sprintEnterPointerId = -1;
    bool _isNearDead;
    bool _isShowed = true;

    public override PanelEnum Name => PanelEnum.Control;

    public override Type ViewType => typeof(ControlView);

    public ControlView? View => _baseView as ControlView;

    Element[] Moves => [View!.jumpButton, View.dodgeButton, View.crouchButton];

    Element[] Guns => [View!.reloadButton, View.fire1Button, View.aimWeaponButton, View.fire2Button];

    /// Whether he can choose what he holds.
    public void UseWheel(bool val) => UseWheelDefaultControlWidget(val);

    public void UseWheelDefaultControlWidget(bool val) => SetDisplay(val && UIManager.HasPanel(PanelEnum.HandheldWheel), View?.handheldWheelButton);

    public void SetHandheldWheelDisplay(bool isShow)
    {
        if (!_isNearDead)
            UseWheelDefaultControlWidget(isShow);
    }

    public void SetJumpDisPlay(bool val) => SetDisplay(val, View?.jumpButton);

    public void SetCrouchDisPlay(bool val) => SetDisplay(val, View?.crouchButton);

    public void SetDodgeDisPlay(bool val) => SetDisplay(val, View?.dodgeButton);

    public void HideRollAndCrouchButtons() => SetDisplay(false, View?.dodgeButton, View?.crouchButton);

    public void ShowRollAndCrouchButtons() => SetDisplay(true, View?.dodgeButton, View?.crouchButton);

    public void HideNearDeadElements()
    {
        if (View == null)
            return;
        _isNearDead = true;
        SetDisplay(false, [.. Guns, .. Moves, View.handheldWheelButton]);
    }

    public void ShowNearDeadElements()
    {
        _isNearDead = false;
        if (View == null)
            return;
        SetHandheldWheelDisplay(true);
        SetDisplay(true, Moves);
    }

    public void EnterRevivalMode() => SetOpacity(0.5f);

    public void ExitRevivalMode() => SetOpacity(1);

    public void ShowDefaultControlWidget()
    {
        if (_isShowed || View == null)
            return;
        _isShowed = true;
        SetDisplay(true, Moves);
        SetHandheldWheelDisplay(true);
    }

    public void HideDefaultControlWidget()
    {
        if (!_isShowed || View == null)
            return;
        _isShowed = false;
        SetDisplay(false, [.. Moves, View.handheldWheelButton]);
    }

    protected override Task OnOpen()
    {
        SetAsFirstSibling();
        var view = View!;
        view.dodgeButton.On<PointerDownEvent>(OnSprintDown);
        view.dodgeButton.On<PointerMoveEvent>(OnSprintMove);
        view.dodgeButton.On<PointerUpEvent>(OnSprintUp);
        view.jumpButton.On<PointerDownEvent>(OnJump);
        view.crouchButton.On<PointerDownEvent>(OnCrouchDown);
        EventManager.Subscribe<bool>(EventId.CrouchState, OnFSMcStateChange);
        HideDefaultControlWidget();
        SetDisplay(false, [.. Guns, view.vehicleNameGroup, view.crosshairGroup]);
        if (Define.platformType == EPlatformType.Standalone)
            (view.qLabelPro.value, view.ctrlLabelPro.value) = ("Ctrl", "C");
        RadioManager.Init();
        return Task.CompletedTask;
    }

    protected override Task OnShow()
    {
        ShowDefaultControlWidget();
        return Task.CompletedTask;
    }

    protected override void OnClose()
    {
        EventManager.Unsubscribe<bool>(EventId.CrouchState, OnFSMcStateChange);
        RadioManager.Dispose();
    }

    void OnSprintDown(PointerDownEvent e)
    {
        _sprintEnterPointerId = e.PointerId;
        Pointers.Capture(e.PointerId, View!.dodgeButton);
        Sprint().Forget();
    }

    /// The finger that holds the button can turn the view.
    void OnSprintMove(PointerMoveEvent e)
    {
        if (e.PointerId == _sprintEnterPointerId)
            InputManager.InputEvent.SendEvent(InputEventId.CameraInput, new Vector2(e.Movement.X, -e.Movement.Y));
    }

    void OnSprintUp(PointerUpEvent e)
    {
        if (e.PointerId != _sprintEnterPointerId)
            return;
        Pointers.Release(e.PointerId, View!.dodgeButton);
        _sprintEnterPointerId = -1;
    }

    static async Task Sprint()
    {
        InputManager.InputEvent.SendEvent(InputEventId.Sprint, SprintState.Start);
        InputManager.InputEvent.SendEvent(InputEventId.Sprint, SprintState.Peformed);
        await Frame.Delay(SprintTime);
        InputManager.InputEvent.SendEvent(InputEventId.Sprint, SprintState.Canceled);
    }

    static void OnJump(PointerDownEvent e) => InputManager.InputEvent.SendEvent(InputEventId.Jump);

    void OnCrouchDown(PointerDownEvent e)
    {
        if (PlayerManager.Controller.Alive() is not { } player)
            return;
        var isCrouch = !player.InputComp.IsCrouch;
        InputManager.InputEvent.SendEvent(InputEventId.Crouch, isCrouch);
        OnFSMcStateChange(isCrouch);
    }

    void OnFSMcStateChange(bool isCrouch) => View?.crouchButton.SetClass("selected", isCrouch);

    void SetOpacity(float opacity)
    {
        if (View == null)
            return;
        foreach (var element in (Element[])[.. Guns, .. Moves, View.handheldWheelButton])
            element.Style.Opacity = opacity;
    }

    static void SetDisplay(bool isShown, params ReadOnlySpan<Element?> elements)
    {
        foreach (var element in elements)
            if (element != null)
                element.Style.Display = isShown ? Display.Flex : Display.None;
    }
}
