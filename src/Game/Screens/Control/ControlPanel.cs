/*
 * Turns buttons on the screen into the same input events that the keys send, and shows only those
 * that are of use now. OnOpen wires the buttons, and on mobile the touch areas as well. The event
 * subscriptions work only between OnShow and OnHide, so OnShow reads the present state afresh.
 * SetOnFoot hides or shows the movement buttons as a whole; it is driven by events and by a check
 * once a second.
 */
using Engine;
using Engine.Interface;
using Veyra.Framework.Core;
using Veyra.Framework.Manager;
using Veyra.Framework.UI;
using Veyra.Gameplay.Modules.BigWorld;
using Veyra.Gameplay.Modules.BigWorld.PlayerFsm;

namespace Veyra.Gameplay.Modules.UI;

/// What the player can do on foot: each with its key, or under his thumbs on a touch screen.
[StandIn("weapons and their crosshair, vehicles and offers to drive them, a layout of the player's own")]
public sealed partial class ControlPanel : UIPanel
{
    const float VehicleStateCheckInterval = 1, SprintTime = 0.2f;

    readonly Subscribers subscribers = new();
    /// <summary>
    /// The finger that holds the dodge button, or -1 for none.
    /// </summary>
    int _sprintEnterPointerId = -1;
    float _vehicleStateCheckTimer;
    /// <summary>
    /// What SetOnFoot last applied; buttons that were hidden singly don't change it.
    /// </summary>
    bool _isShowed = true;

    public ControlPanel()
    {
        subscribers.Add<bool>(EventId.CrouchState, OnFSMcStateChange);
        subscribers.Add(EventId.PlayerEnterRagdoll, HideDefaultControlWidget);
        subscribers.Add(EventId.ForceExitVehicle, ShowDefaultControlWidget);
        subscribers.Add(EventId.WheelWeaponChanged, RefreshHandheld);
        subscribers.Add(EventId.AnyItemUpdate, RefreshHandheld);
        subscribers.Add(EventId.EnterGunFreeZone, OnEnterGunFreeZone);
        subscribers.Add(EventId.ExitGunFreeZone, RefreshHandheld);
        subscribers.AddInput(InputEventId.OpenWeaponWheel, OpenWeaponWheel);
    }

    public override PanelEnum Name => PanelEnum.Control;

    public override Type ViewType => typeof(ControlView);

    /// <summary>
    /// Null as long as there is no view, so public methods check it and do nothing. Moves and Guns
    /// don't check, and may be read only after such a test.
    /// </summary>
    public ControlView? View => _baseView as ControlView;

    Element[] Moves => [View!.jumpButton, View.dodgeButton, View.crouchButton];

    Element[] Guns => [View!.reloadButton, View.fire1Button, View.aimWeaponButton, View.fire2Button];

    static PlayerController? Player => PlayerManager.Controller.Alive();

    /// The buttons obey the input mode as the keys do.
    static PlayerControls.PlayerMovementActions Keys => InputManager.PlayerControls.PlayerMovement;

    public void ShowDefaultControlWidget() => SetOnFoot(true);

    public void HideDefaultControlWidget() => SetOnFoot(false);

    protected override async Task OnOpen()
    {
        SetAsFirstSibling();
        var view = View!;
        view.dodgeButton.On<PointerDownEvent>(OnSprintDown);
        view.dodgeButton.On<PointerMoveEvent>(OnSprintMove);
        view.dodgeButton.On<PointerCaptureLostEvent>(OnSprintUp);
        view.jumpButton.On<PointerDownEvent>(OnJump);
        view.crouchButton.On<PointerDownEvent>(OnCrouchDown);
        view.handheldWheelButton.On<PointerDownEvent>(OnHandheldWheelDown);
        // These start hidden, whatever the view's layout says.
        SetDisplay(false, [.. Guns, view.vehicleNameGroup, view.crosshairGroup]);
        hasWheel = UIManager.HasPanel(PanelEnum.HandheldWheel);
        SetDisplay(hasWheel, view.tabLabelPro, view.wheelLabelPro);
        // Only mobile gets the stick and the camera area, so their fields stay null elsewhere.
        if (Define.platformType == EPlatformType.Mobile)
            await TakeTouches();
        else
            RadioManager.Init();
        if (Define.platformType == EPlatformType.Standalone)
            (view.qLabelPro.value, view.ctrlLabelPro.value) = ("Ctrl", "C");
    }

    protected override Task OnShow()
    {
        subscribers.IsOn = true;
        // Must come before the test for swimming: SetOnFoot may show all of Moves, which would
        // bring back the roll and crouch buttons.
        CheckVehicleState();
        // A change of crouching while the panel was hidden went unheard. Without a player the
        // button is shown as not selected.
        OnFSMcStateChange(Player?.InputComp.IsCrouch == true);
        // He may have swum before there was a panel.
        if (Player?.FsmComp.CurrentState is SwimmingState)
            HideRollAndCrouchButtons();
        return Task.CompletedTask;
    }

    protected override Task OnHide()
    {
        subscribers.IsOn = false;
        // A finger may still be on the stick, and Update no longer runs to send its end.
        _joystickAreaWidget?.Release();
        return Task.CompletedTask;
    }

    protected override void OnUpdate(float deltaTime)
    {
        _joystickAreaWidget?.Update(deltaTime);
        _vehicleStateCheckTimer += deltaTime;
        // Driving has no event of its own among the subscriptions, so this check finds it, up to a
        // second late.
        if (_vehicleStateCheckTimer >= VehicleStateCheckInterval)
            CheckVehicleState();
    }

    protected override void OnClose()
    {
        subscribers.IsOn = false;
        RadioManager.Dispose();
    }

    protected override void OnClear()
    {
        // TakeTouches created both widgets for this panel, so they are cleared along with it.
        _joystickAreaWidget?.Clear();
        menu?.Clear();
    }

    /// At the wheel, and while he lies about, these buttons are of no use.
    void CheckVehicleState()
    {
        // Reset here and not in OnUpdate, so that a check from OnShow starts a full interval too.
        _vehicleStateCheckTimer = 0;
        // No player counts as on foot, because null fits neither pattern.
        SetOnFoot(Player is not ({ Data.PersonStatus.IsDriving: true } or { FsmComp.CurrentState: RagdollState }));
        RefreshHandheld();
    }

    void SetOnFoot(bool isOnFoot)
    {
        // Without a change nothing is touched; otherwise the check each second would show buttons
        // again that swimming has hidden. Without a view _isShowed stays as it was, so a later
        // call can still apply the change.
        if (_isShowed == isOnFoot || View == null)
            return;
        _isShowed = isOnFoot;
        SetDisplay(isOnFoot, [.. Moves, View.joystickAreaGroup]);
        RefreshHandheld();
    }

    void OnSprintDown(PointerDownEvent e)
    {
        if (Player is not { IsCanDodge: true } || !Keys.Roll.IsEnabled)
            return;
        _sprintEnterPointerId = e.PointerId;
        // Captured so that the finger can slide off the button and go on turning the view.
        Pointers.Capture(e.PointerId, View!.dodgeButton);
        // Not awaited: the dodge runs its 0.2 seconds however long the finger stays down, and
        // lifting it only ends the turning.
        Dodge().Forget();
    }

    /// The finger that holds the button can turn the view.
    void OnSprintMove(PointerMoveEvent e)
    {
        if (e.PointerId == _sprintEnterPointerId)
            Look(e);
    }

    void OnSprintUp(PointerCaptureLostEvent e)
    {
        if (e.PointerId == _sprintEnterPointerId)
            _sprintEnterPointerId = -1;
    }

    /// With keys it has an event of its own; on a touch screen it is a short sprint.
    static async Task Dodge()
    {
        var name = Define.platformType == EPlatformType.Standalone ? InputEventId.Roll : InputEventId.Sprint;
        InputManager.InputEvent.SendEvent(name, SprintState.Start);
        InputManager.InputEvent.SendEvent(name, SprintState.Peformed);
        await Frame.Delay(SprintTime);
        // Sent without a further check, even if the panel has closed meanwhile; otherwise the
        // sprint would be left without its end.
        InputManager.InputEvent.SendEvent(name, SprintState.Canceled);
    }

    static void Look(PointerMoveEvent e)
    {
        if (InputManager.PlayerControls.CameraInput.CameraRotation.IsEnabled)
            InputManager.InputEvent.SendEvent(InputEventId.CameraInput, new Vector2(e.Movement.X, -e.Movement.Y));
    }

    static void OnJump(PointerDownEvent e)
    {
        if (Player is { IsCanJump: true } && Keys.Jump.IsEnabled)
            InputManager.InputEvent.SendEvent(InputEventId.Jump);
    }

    void OnCrouchDown(PointerDownEvent e)
    {
        if (Player is not { IsCanCrouch: true } player || !Keys.Crouch.IsEnabled)
            return;
        // Sends the state that is wanted, not a toggle: standing sends true, crouching sends
        // false.
        InputManager.InputEvent.SendEvent(InputEventId.Crouch, !player.InputComp.IsCrouch);
        // Reads the state again instead of taking the wish for granted, so a crouch that was
        // refused isn't shown as selected.
        OnFSMcStateChange(player.InputComp.IsCrouch);
    }

    void OnFSMcStateChange(bool isCrouch) => View?.crouchButton.SetClass("selected", isCrouch);
}
