using Engine.Cameras;
using Veyra.Protocol;

namespace Veyra.Play.Shops;

/// <summary>
/// The state of a player who is served in a shop: the normal controls are disabled, and the camera shows the goods. At its end, the
/// controls, the camera and the other characters are restored.
/// </summary>
public class ShopVisit : EventListener
{
    protected const float BlendTime = 1;

    readonly Action ended;
    readonly CameraBlend blend = CameraManager.CameraKit.RigBrain.DefaultBlend;
    CameraMode? mode;
    bool isOver;

    public ShopVisit(PlayerController player, Action ended)
    {
        (Player, this.ended) = (player, ended);
        InputManager.EnterMode<CommonUiMode>(this);
        CursorManager.ShowCursor();
        if (IsAlone)
            PedManager.HideRoot();
        player.InputComp.ResetInput();
        // After a long outage, the goods and prices may have changed.
        Listen(ConnectionEvents.ConnectionRecovered_Temporary, Interrupt);
        Listen(ConnectionEvents.ConnectionRecovered_LongTime, Interrupt);
        Listen(PlayerEvents.PlayerDespawn, Interrupt);
        Listen(PlayerEvents.PlayerStateChanged, state =>
        {
            if (Interrupts(state))
                Interrupt();
        });
        Listen(PlayerEvents.PlayerReborn, _ => Interrupt());
        Listen(SceneCmd.TeleportToPointNtf, _ => Interrupt());
    }

    protected PlayerController Player { get; }

    /// <summary>Whether other characters are hidden.</summary>
    protected virtual bool IsAlone => true;

    protected static DefaultStoreMode? Camera => CameraManager.CurrentModeImpl as DefaultStoreMode;

    /// <summary>
    /// Moves the camera to a position and keeps its field of view. The player is hidden by default, because the body would cover the goods.
    /// </summary>
    public void Film(Vector3 eye, System.Numerics.Quaternion rotation, bool isHeSeen = false)
    {
        var lens = CameraManager.CameraKit.RigBrain.Output.FieldOfView;
        Switch(CameraMode.DefaultStore);
        Camera?.MoveCamera(eye, rotation, lens);
        Player.SetHidden(this, !isHeSeen);
    }

    /// <summary>
    /// Moves the camera before a shelf. It then turns with <see cref="CameraEvents.SetCameraMoveDirection"/>. The player is hidden,
    /// together with what he carries.
    /// </summary>
    public void Browse(CameraMode mode, Transform shelf)
    {
        Switch(mode);
        Player.SetHidden(this, true);
        CameraManager.SwitchTarget(shelf, needTransition: true, isForce: false);
    }

    public void End()
    {
        if (isOver)
            return;
        isOver = true;
        StopListening();
        InputManager.ExitModes(this);
        CursorManager.HideCursor();
        if (IsAlone)
            PedManager.ShowRoot();
        if (mode != null)
        {
            Player.Alive()?.SetHidden(this, false);
            CameraManager.SetDefaultBlend(blend.Duration, blend.Style);
            if (CameraManager.CurrentMode == mode)
                CameraManager.SwitchCameraMode(CameraMode.ThirdPerson);
            if (Player.Alive() is { } player)
                CameraManager.SwitchTarget(player.Transform, needTransition: true, isForce: false);
        }
        OnEnd();
        ended();
    }

    void Switch(CameraMode next)
    {
        mode = next;
        CameraManager.SetDefaultBlend(BlendTime, BlendStyle.Linear);
        CameraManager.SwitchCameraMode(next);
    }

    /// <summary>Called at the end of the visit, to restore what a subclass has changed.</summary>
    protected virtual void OnEnd() { }

    /// <summary>Called when something happens to the player, such as an accident. The visit must then end at once.</summary>
    protected virtual void Interrupt() => End();

    protected virtual bool Interrupts(FsmState<PlayerController>? state) => IsStruck(state);

    /// <summary>Returns whether the player is in a state that makes a visit impossible.</summary>
    internal static bool IsStruck(FsmState<PlayerController>? state) =>
        state is DeadState or NearDeadState or RagdollState or CrashState or VehicleStateBase;
}
