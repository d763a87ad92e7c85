using PartType = Veyra.Config.ConfigEnum.AvatarPartType;

namespace Veyra.Play.Wardrobe;

/// <summary>
/// Lets the player try on clothes or hairstyles in front of the camera. At its end, the player's own clothes are restored.
/// </summary>
public sealed class Fitting : ShopVisit
{
    readonly StorePlace? place;
    readonly Vector3 before;
    readonly float firstAngle;
    readonly double start = Time.Now;

    /// <summary>Begins the fitting. Without a place, the player and the camera stay where they are.</summary>
    public Fitting(PlayerController player, StorePlace? place, Action ended) : base(player, ended)
    {
        this.place = place;
        before = player.Transform.Position;
        player.FsmComp.KeepsHandsEmpty = true;
        if (place == null)
            return;
        Put(place);
        if (place.CameraTarget.Alive() is not { } eye)
            return;
        Film(eye.Position, eye.Rotation, isHeSeen: true);
        firstAngle = Camera!.GetCurrentHorizontalAngle();
    }

    public BodyPartsMap? Body => Player.Alive()?.BodyPartsMap.Alive();

    /// <summary>Rotates the camera around the player by a mouse movement in pixels. Has no effect until the camera has arrived.</summary>
    public void Turn(Vector2 drag)
    {
        if (place.Alive() is not { } at || Time.Now - start < BlendTime || Camera is not { } camera)
            return;
        camera.SetRotationCenter(Player.Transform.Position);
        camera.SetHorizontalAngleLimits(firstAngle + at.CameraRotaMin, firstAngle + at.CameraRotaMax);
        camera.OnReceiveCameraInput(drag with { Y = -drag.Y });
    }

    /// <summary>After a change of the hair, makes a player who sits in front of a mirror look into it.</summary>
    public void Admire(PartType slot)
    {
        if (slot is PartType.HairStyle or PartType.HairPrimaryColor)
            (Player.Alive()?.FsmComp.CurrentState as HairStoreState)?.LookAtHimself();
    }

    protected override void OnEnd()
    {
        if (Player.Alive() is { } player)
            player.FsmComp.KeepsHandsEmpty = false;
        if (Body is { } body)
        {
            body.IsHeadBare = false;
            Player.DressAgain();
        }
        var chair = place as HairStoreChair;
        (Player.Alive()?.FsmComp.CurrentState as HairStoreState)?.GetUp(chair?.Seat, chair?.ExitTurn ?? 0);
    }

    /// <summary>Ends the fitting without the animation of standing up.</summary>
    protected override void Interrupt()
    {
        StopListening();
        if (Player.Alive()?.FsmComp.CurrentState is HairStoreState)
        {
            Player.FsmComp.ChangeState<MoveState>();
            Player.SetPosition(before);
        }
        End();
    }

    protected override bool Interrupts(FsmState<PlayerController>? state) =>
        base.Interrupts(state) || place is HairStoreChair && state is not HairStoreState;

    void Put(StorePlace place)
    {
        if (place.PlayerTarget.Alive() is not { } target)
            return;
        Player.SetPosition(target.Position);
        Player.SetRotation(Angles.Looking(Vector3.Normalize(target.Forward with { Y = 0 }), Vector3.UnitY));
        if (place is not HairStoreChair chair)
            return;
        if (chair.Seat.Alive() is { } seat)
            seat.LocalRotation = System.Numerics.Quaternion.Identity;
        Player.FsmComp.ChangeState<HairStoreState>();
        if (Body is { } body)
            body.IsHeadBare = true;
    }
}
