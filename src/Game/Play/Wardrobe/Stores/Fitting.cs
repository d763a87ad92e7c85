using Engine.Cameras;
using Engine.Drawing;
using Veyra.Protocol;
using PartType = Veyra.Config.ConfigEnum.AvatarPartType;

namespace Veyra.Play.Wardrobe;

/// The player tries things on where he is well seen, alone, and without his keys doing anything else. Whatever ends it, he has back his
/// keys, his view, the others around him and his own clothes.
public sealed class Fitting : EventListener
{
    const float BlendTime = 1;

    readonly StorePlace? place;
    readonly Action ended;
    readonly PlayerController player;
    readonly CameraBlend blend = CameraManager.CameraKit.RigBrain.DefaultBlend;
    readonly Vector3 before;
    readonly float firstAngle;
    readonly double start = Time.Now;
    bool isOver;

    /// Without a place he stays where he is, and his view does too.
    public Fitting(PlayerController player, StorePlace? place, Action ended)
    {
        (this.player, this.place, this.ended) = (player, place, ended);
        before = player.Transform.Position;
        InputManager.EnterMode<CommonUiMode>();
        CursorManager.ShowCursor();
        PedManager.HideRoot();
        player.InputComp.ResetInput();
        if (place != null)
        {
            Put(place);
            firstAngle = Film(place);
        }
        Listen(ConnectionEvents.ConnectionLost, Interrupt);
        Listen(PlayerEvents.PlayerDespawn, Interrupt);
        Listen(PlayerEvents.PlayerStateChanged, OnStateChanged);
        Listen(PlayerEvents.PlayerReborn, _ => Interrupt());
        Listen(SceneCmd.TeleportToPointNtf, _ => Interrupt());
    }

    public BodyPartsMap? Body => player.Alive()?.BodyPartsMap.Alive();

    static DefaultStoreMode? Camera => CameraManager.CurrentModeImpl as DefaultStoreMode;

    /// By a drag in pixels, once the camera has arrived.
    public void Turn(Vector2 drag)
    {
        if (place.Alive() is not { } at || Time.Now - start < BlendTime || Camera is not { } camera)
            return;
        camera.SetRotationCenter(player.Transform.Position);
        camera.SetHorizontalAngleLimits(firstAngle + at.CameraRotaMin, firstAngle + at.CameraRotaMax);
        camera.OnReceiveCameraInput(drag with { Y = -drag.Y });
    }

    public void End()
    {
        if (isOver)
            return;
        isOver = true;
        StopListening();
        InputManager.ExitMode<CommonUiMode>();
        CursorManager.HideCursor();
        PedManager.ShowRoot();
        if (place is not null)
        {
            CameraManager.SetDefaultBlend(blend.Duration, blend.Style);
            if (CameraManager.CurrentMode == CameraMode.DefaultStore)
                CameraManager.SwitchCameraMode(CameraMode.ThirdPerson);
        }
        if (Body is { } body)
        {
            body.IsHeadBare = false;
            player.DressAgain();
        }
        var chair = place as HairStoreChair;
        (player.Alive()?.FsmComp.CurrentState as HairStoreState)?.GetUp(chair?.Seat, chair?.ExitTurn ?? 0);
        ended();
    }

    /// He looks at what is new on his head, if he sits before a mirror.
    public void Admire(PartType slot)
    {
        if (slot is PartType.HairStyle or PartType.HairPrimaryColor)
            (player.Alive()?.FsmComp.CurrentState as HairStoreState)?.LookAtHimself();
    }

    /// There is no time to get up.
    void Interrupt()
    {
        StopListening();
        if (player.Alive()?.FsmComp.CurrentState is HairStoreState)
        {
            player.FsmComp.ChangeState<MoveState>();
            player.SetPosition(before);
        }
        End();
    }

    void Put(StorePlace place)
    {
        if (place.PlayerTarget.Alive() is not { } target)
            return;
        player.SetPosition(target.Position);
        player.SetRotation(Angles.Looking(Vector3.Normalize(target.Forward with { Y = 0 }), Vector3.UnitY));
        if (place is not HairStoreChair chair)
            return;
        if (chair.Seat.Alive() is { } seat)
            seat.LocalRotation = System.Numerics.Quaternion.Identity;
        player.FsmComp.ChangeState<HairStoreState>();
        if (Body is { } body)
            body.IsHeadBare = true;
    }

    /// Gives the angle from which he is seen.
    static float Film(StorePlace place)
    {
        if (place.CameraTarget.Alive() is not { } eye)
            return 0;
        var lens = CameraManager.CameraKit.RigBrain.Output.FieldOfView;
        CameraManager.SetDefaultBlend(BlendTime, BlendStyle.Linear);
        CameraManager.SwitchCameraMode(CameraMode.DefaultStore);
        Camera!.MoveCamera(eye.Position, eye.Rotation, lens);
        return Camera.GetCurrentHorizontalAngle();
    }

    /// Something has happened to him.
    void OnStateChanged(FsmState<PlayerController>? state)
    {
        if (state is DeadState or NearDeadState or RagdollState or CrashState or VehicleStateBase
            || place is HairStoreChair && state is not HairStoreState)
            Interrupt();
    }
}
