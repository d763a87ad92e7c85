/*
 * Runs the on-foot controls from opening to clearing. Opening wires the buttons and creates the
 * gun, vehicle and touch widgets; showing subscribes to events and then reads the player's current
 * state once, because earlier events were missed. After that, events and a check about once a
 * second decide which buttons are visible, while guns, melee weapons and offers are polled in
 * every frame. Button handlers don't move the player: they test the player's permission and the
 * input action, then send an input event. The visibility and seat fields are shared with the other
 * parts of the class.
 */
using Engine.Interface;

namespace Veyra.Play.Controls;

/// <summary>Shows the actions of the player on foot, each with its key or, on touch screens, as a button.</summary>
public sealed partial class ControlPanel : UIPanel<ControlView>
{
    /// <summary>Seconds between two checks of whether the player is in a vehicle.</summary>
    const float VehicleStateCheckInterval = 1;

    /// <summary>Seconds for which the input of a dodge counts as held down.</summary>
    const float SprintTime = 0.2f;

    /// <summary>Hints about keys; empty on touch screens.</summary>
    KeyHint[] hints = [];

    /// <summary>
    /// These offers are started in OnShow and stopped in OnHide, except that the one for peds has
    /// no start and is polled in OnUpdate instead.
    /// </summary>
    readonly VehicleOffers vehicleOffers = new();
    readonly ThingOffers thingOffers = new();
    readonly NpcOffers npcOffers = new();
    readonly PedOffers pedOffers = new();

    /// <summary>
    /// Id of the pointer that pressed the dodge button last; -1 for none.
    /// </summary>
    int sprintEnterPointerId = -1;
    float vehicleStateCheckTimer;
    /// <summary>
    /// True while the walking controls are shown. The weapon wheel, the gun controls and the melee
    /// button depend on it too.
    /// </summary>
    bool isShowed = true;

    Element[] Moves => [View.jumpButton, View.dodgeButton, View.crouchButton];

    Element[] Guns => [View.reloadButton, View.fire1Button, View.aimWeaponButton, View.fire2Button];

    static PlayerController? Player => PlayerManager.Controller.Alive();

    /// <summary>The input actions of movement. A button does nothing while its action is disabled.</summary>
    static PlayerControls.PlayerMovementActions Keys => InputManager.PlayerControls.PlayerMovement;

    public void ShowDefaultControlWidget() => SetOnFoot(true);

    /// <summary>
    /// Lasts only until the next vehicle check, which shows the controls again unless the player is
    /// in a vehicle or in the ragdoll state.
    /// </summary>
    public void HideDefaultControlWidget() => SetOnFoot(false);

    protected override async Task OnOpen()
    {
        SetAsFirstSibling();
        View.dodgeButton.On<PointerDownEvent>(OnSprintDown);
        View.dodgeButton.On<PointerMoveEvent>(OnSprintMove);
        View.dodgeButton.On<PointerCaptureLostEvent>(OnSprintUp);
        View.jumpButton.On<PointerDownEvent>(OnJump);
        View.jumpButton.On<PointerCaptureLostEvent>(static _ => InputManager.InputEvent.SendEvent(InputEventId.GoUp, false));
        View.crouchButton.On<PointerDownEvent>(OnCrouchDown);
        View.handheldWheelButton.On<PointerDownEvent>(OnHandheldWheelDown);
        // Matches the initial unarmed flag: the gun buttons are switched only when that flag
        // changes, so they must start hidden.
        SetDisplay(false, [.. Guns, View.vehicleNameGroup]);
        await MakeGunControls();
        await MakeVehicleControls();
        if (Define.platformType == EPlatformType.Mobile)
            await TakeTouches();
        if (Define.platformType == EPlatformType.Standalone)
        {
            View.qLabelPro.value = KeyCaps.Of("Ctrl");
            View.ctrlLabelPro.value = KeyCaps.Of("C");
            TeachKeys();
        }
    }

    protected override Task OnShow()
    {
        Listen(PlayerEvents.CrouchState, OnFSMcStateChange);
        Listen(PlayerEvents.PlayerStateChanged, OnStateChanged);
        Listen(PlayerEvents.PlayerEnterRagdoll, HideDefaultControlWidget);
        Listen(PlayerEvents.ForceExitVehicle, ShowDefaultControlWidget);
        Listen(InventoryEvents.WheelWeaponChanged, RefreshHandheld);
        Listen(InventoryEvents.AnyItemUpdate, RefreshHandheld);
        Listen(PlayerEvents.HandFilled, _ => RefreshHandheld());
        Listen(PlaceEvents.EnterGunFreeZone, OnEnterGunFreeZone);
        Listen(PlaceEvents.ExitGunFreeZone, RefreshHandheld);
        ListenInput(InputEventId.OpenWeaponWheel, OpenWeaponWheel);
        vehicleOffers.Begin();
        thingOffers.Begin();
        npcOffers.Begin();
        CheckVehicleState();
        // Without a player, the comparison with true yields false and the button is shown as not
        // crouching.
        OnFSMcStateChange(Player?.InputComp.IsCrouch == true);
        // The player may have started to swim before this panel opened.
        OnStateChanged(Player?.FsmComp.CurrentState);
        return Task.CompletedTask;
    }

    protected override Task OnHide()
    {
        joystickAreaWidget?.Release();
        vehicleOffers.End();
        thingOffers.End();
        npcOffers.End();
        pedOffers.End();
        return Task.CompletedTask;
    }

    protected override void OnUpdate(float deltaTime)
    {
        joystickAreaWidget?.Update(deltaTime);
        UpdateGunControls(deltaTime);
        UpdateStrikeButton();
        pedOffers.Update();
        // Any check resets this timer, so one caused by an event also postpones the next periodic
        // one.
        vehicleStateCheckTimer += deltaTime;
        if (vehicleStateCheckTimer >= VehicleStateCheckInterval)
            CheckVehicleState();
    }

    protected override void OnClose() => LeaveVehicle();

    protected override void OnClear()
    {
        // Several of these widgets are created only on some platforms, hence the null checks.
        Array.ForEach(hints, static hint => hint.Clear());
        joystickAreaWidget?.Clear();
        vehicleControlWidget?.Clear();
        vehicleNameWidget?.Clear();
        crossHairWidget?.Clear();
        menu?.Clear();
    }

    /// <summary>Hides the buttons for walking while the player drives or lies on the ground.</summary>
    void CheckVehicleState()
    {
        vehicleStateCheckTimer = 0;
        // The seat must be current before the next line reads it.
        FollowSeat();
        // The seat comes from the state machine and the driving flag from the player's data.
        // Either one is enough to hide the buttons, even if the other lags behind.
        SetOnFoot(seat < 0 && Player is not ({ Data.PersonStatus.IsDriving: true } or { FsmComp.CurrentState: RagdollState }));
        // Needed even if the line above changed nothing, since the wheel button also depends on
        // interaction, swimming and gun-free zones.
        RefreshHandheld();
    }

    void SetOnFoot(bool isOnFoot)
    {
        // Leaving early when nothing changes matters: the periodic check would otherwise show the
        // crouch button again while the player swims.
        if (isShowed == isOnFoot || View == null)
            return;
        isShowed = isOnFoot;
        // The gun buttons aren't listed, because the next frame's gun update sees the flag and
        // hides or shows them.
        SetDisplay(isOnFoot, [.. Moves, View.joystickAreaGroup]);
        RefreshHandheld();
    }

    void OnSprintDown(PointerDownEvent e)
    {
        if (Player is not { IsCanDodge: true } || !Keys.Roll.IsEnabled)
            return;
        // A second finger replaces the first here, so the first one's later move and release
        // events are ignored.
        sprintEnterPointerId = e.PointerId;
        Pointers.Capture(e.PointerId, View.dodgeButton);
        // Diving lasts as long as the finger stays down, while a dodge ends by its own timer.
        if (isSwimming)
            InputManager.InputEvent.SendEvent(InputEventId.GoDown, true);
        else
            Dodge().Forget();
    }

    /// <summary>A finger that holds the dodge button can turn the view.</summary>
    void OnSprintMove(PointerMoveEvent e)
    {
        if (e.PointerId == sprintEnterPointerId)
            Look(e);
    }

    void OnSprintUp(PointerCaptureLostEvent e)
    {
        if (e.PointerId != sprintEnterPointerId)
            return;
        sprintEnterPointerId = -1;
        // Sent even if the player isn't swimming now, so that a dive ends when the player left the
        // water with the finger still down.
        InputManager.InputEvent.SendEvent(InputEventId.GoDown, false);
    }

    /// <summary>Lets the player dodge. On touch screens, which have no input event for a roll, a short sprint replaces it.</summary>
    static async Task Dodge()
    {
        var name = Define.platformType == EPlatformType.Standalone ? InputEventId.Roll : InputEventId.Sprint;
        InputManager.InputEvent.SendEvent(name, SprintState.Start);
        InputManager.InputEvent.SendEvent(name, SprintState.Performed);
        // Keeps the input pressed for 0.2 seconds, however soon the finger is lifted.
        await Frame.Delay(SprintTime);
        InputManager.InputEvent.SendEvent(name, SprintState.Canceled);
    }

    /// <summary>
    /// Shared by the camera area, the fire buttons and the dodge button; each caller checks first
    /// that the pointer is its own. The vertical axis is flipped, so a movement of (3, 5) is sent
    /// as (3, -5).
    /// </summary>
    internal static void Look(PointerMoveEvent e)
    {
        if (InputManager.PlayerControls.CameraInput.CameraRotation.IsEnabled)
            InputManager.InputEvent.SendEvent(InputEventId.CameraInput, new Vector2(e.Movement.X, -e.Movement.Y));
    }

    static void OnJump(PointerDownEvent e)
    {
        if (Player is not { IsCanJump: true } || !Keys.Jump.IsEnabled)
            return;
        InputManager.InputEvent.SendEvent(InputEventId.Jump);
        // Sent along with the jump, so the same button also makes a swimmer rise; the handler
        // added in OnOpen sends the matching false.
        InputManager.InputEvent.SendEvent(InputEventId.GoUp, true);
    }

    void OnCrouchDown(PointerDownEvent e)
    {
        if (Player is not { IsCanCrouch: true } player || !Keys.Crouch.IsEnabled)
            return;
        InputManager.InputEvent.SendEvent(InputEventId.Crouch, !player.InputComp.IsCrouch);
        // Shows the state that the input component reports after the event, not the one requested.
        // If it changes later, the crouch event corrects the button.
        OnFSMcStateChange(player.InputComp.IsCrouch);
    }

    void OnFSMcStateChange(bool isCrouch) => View?.crouchButton.SetClass("selected", isCrouch);
}
