using Engine.Cameras;
using Veyra.Protocol;

namespace Veyra.Play.Shops;

/// The player is served on a full screen: without his keys doing anything else, and seen as the shop wants it. Whatever ends it, he has
/// back his keys, his view and the others around him.
public class ShopVisit : EventListener
{
    protected const float BlendTime = 1;

    readonly Action ended;
    readonly CameraBlend blend = CameraManager.CameraKit.RigBrain.DefaultBlend;
    bool isFilmed, isOver;

    public ShopVisit(PlayerController player, Action ended)
    {
        (Player, this.ended) = (player, ended);
        InputManager.EnterMode<CommonUiMode>();
        CursorManager.ShowCursor();
        if (IsAlone)
            PedManager.HideRoot();
        player.InputComp.ResetInput();
        Listen(ConnectionEvents.ConnectionLost, Interrupt);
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

    /// Nobody else is in the picture.
    protected virtual bool IsAlone => true;

    protected static DefaultStoreMode? Camera => CameraManager.CurrentModeImpl as DefaultStoreMode;

    /// From there, with the lens that he looks through. Where goods are looked at, he himself would stand before them.
    public void Film(Vector3 eye, System.Numerics.Quaternion rotation, bool isHeSeen = false)
    {
        isFilmed = true;
        var lens = CameraManager.CameraKit.RigBrain.Output.FieldOfView;
        CameraManager.SetDefaultBlend(BlendTime, BlendStyle.Linear);
        CameraManager.SwitchCameraMode(CameraMode.DefaultStore);
        Camera?.MoveCamera(eye, rotation, lens);
        Player.SetHidden(this, !isHeSeen);
    }

    public void End()
    {
        if (isOver)
            return;
        isOver = true;
        StopListening();
        InputManager.ExitMode<CommonUiMode>();
        CursorManager.HideCursor();
        if (IsAlone)
            PedManager.ShowRoot();
        if (isFilmed)
        {
            Player.Alive()?.SetHidden(this, false);
            CameraManager.SetDefaultBlend(blend.Duration, blend.Style);
            if (CameraManager.CurrentMode == CameraMode.DefaultStore)
                CameraManager.SwitchCameraMode(CameraMode.ThirdPerson);
        }
        OnEnd();
        ended();
    }

    /// Gives back what else was taken.
    protected virtual void OnEnd() { }

    /// Something has happened to him: there is no time to leave politely.
    protected virtual void Interrupt() => End();

    protected virtual bool Interrupts(FsmState<PlayerController>? state) => IsStruck(state);

    /// <summary>Returns true for states in which nobody can be served.</summary>
    internal static bool IsStruck(FsmState<PlayerController>? state) =>
        state is DeadState or NearDeadState or RagdollState or CrashState or VehicleStateBase;
}
