using Veyra.Base.Authored;
using Veyra.Protocol;
using Key = Veyra.Config.ConfigEnum.NpcTransitionKey;

namespace Veyra.World.Npcs;

/// <summary>
/// The NPC hides behind a cover that the server has chosen. To aim it rises or steps out beside it; at a hidden target it shoots blindly,
/// with only the hand out of the cover.
/// </summary>
public sealed class MonsterShelterState : HumanSubState
{
    /// <summary>Share of the sidestep that the NPC takes to shoot blindly.</summary>
    const float HalfStep = 0.55f;

    /// <summary>Speed in metres per second on the way to the cover.</summary>
    const float Speed = 4;

    /// <summary>Length in metres of the step out of the cover.</summary>
    const float Step = 0.64f;

    /// <summary>Rate at which position and heading approach their targets, per second.</summary>
    const float TurnSpeed = 12;

    Vector3 place, beside;
    float heading;
    int slot;
    bool isThere, isOut, isBlind;

    public override bool IsCarried => true;

    public override void OnEnter()
    {
        base.OnEnter();
        isThere = isOut = isBlind = false;
        place = Owner.Transform.Position;
        heading = MonsterTransformComp.YawOf(Owner.Transform.Forward);
        slot = 0;
        beside = default;
        if (Owner.Data?.ServerAnimStateData?.EnterShelterParam is not { ShelterPos: { } at, ShelterDir: { } towards } cover)
            return;
        place = new Vector3(at.X, at.Y, at.Z);
        heading = MonsterTransformComp.YawOf(new Vector3(towards.X, 0, towards.Z));
        slot = (cover.ShelterType == ShelterType.High ? 2 : 0) + (cover.FaceLeft ? 0 : 1);
        if (cover.ShelterType == ShelterType.High)
            beside = Vector3.Transform(Vector3.UnitX * (cover.FaceLeft ? -Step : Step), Angles.ToRotation(new Vector3(0, heading, 0)));
        Stand();
        Animation.SetParameter(Key.Move, Vector2.UnitX);
    }

    public override void OnUpdate(float deltaTime)
    {
        if (isThere)
        {
            base.OnUpdate(deltaTime);
            LeanOut(deltaTime);
            return;
        }
        var body = Owner.Transform;
        var way = place - body.Position;
        var length = way.Length();
        if (length > Speed * deltaTime)
        {
            body.SetPose(body.Position + way * (Speed * deltaTime / length),
                Angles.ToRotation(new Vector3(0, MonsterTransformComp.YawOf(way), 0)));
            return;
        }
        isThere = true;
        body.SetPose(place, Angles.ToRotation(new Vector3(0, heading, 0)));
        if (Animation.Play(Key.EnterShelter, slot, AnimLayers.Base) is { } movement)
            EndIn(movement.Length);
    }

    protected override void End()
    {
        EndIn(float.PositiveInfinity);
        if (!isOut)
            Hide();
    }

    void LeanOut(float deltaTime)
    {
        var aims = Owner.GunFightComp is { IsFighting: true };
        if (aims != isOut)
        {
            isOut = aims;
            if (isOut)
            {
                Stand();
                Animation.SetParameter(Key.Move, Vector2.Zero);
            }
            else
                Hide();
        }
        if (isBlind != (!isOut && Owner.GunFightComp is { IsBlind: true }))
        {
            isBlind = !isBlind;
            if (!isOut)
                Hide();
        }
        var body = Owner.Transform;
        var yaw = isOut ? MonsterTransformComp.YawOf(Owner.GunFightComp!.AimPoint - body.Position) : heading;
        var now = MonsterTransformComp.YawOf(body.Forward);
        var share = Smooth.Share(TurnSpeed, deltaTime);
        body.SetPose(Vector3.Lerp(body.Position, place + beside * (isOut ? 1 : isBlind ? HalfStep : 0), share),
            Angles.ToRotation(new Vector3(0, now + Angles.Difference(now, yaw) * share, 0)));
    }

    void Hide() => Animation.Play(isBlind ? Key.ShelterBlindShoot : Key.ShelterIdle, slot, AnimLayers.Base);

    void Stand() => Animation.Play(Key.Move, AnimLayers.Base);
}
