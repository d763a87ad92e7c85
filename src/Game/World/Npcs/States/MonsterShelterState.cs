using Veyra.Base.Authored;
using Veyra.Protocol;
using Key = Veyra.Config.ConfigEnum.NpcTransitionKey;

namespace Veyra.World.Npcs;

/// Behind something solid, at the place that the server has chosen: low, with his face to it, or upright, with his back to it.
public sealed class MonsterShelterState : HumanSubState
{
    /// Metres a second on the way there.
    const float Speed = 4;

    Vector3 place;
    float heading;
    int slot;
    bool isThere;

    public override bool IsCarried => true;

    public override void OnEnter()
    {
        base.OnEnter();
        isThere = false;
        place = Owner.Transform.Position;
        heading = MonsterTransformComp.YawOf(Owner.Transform.Forward);
        slot = 0;
        if (Owner.Data?.ServerAnimStateData?.EnterShelterParam is not { ShelterPos: { } at, ShelterDir: { } towards } cover)
            return;
        place = new Vector3(at.X, at.Y, at.Z);
        heading = MonsterTransformComp.YawOf(new Vector3(towards.X, 0, towards.Z));
        slot = (cover.ShelterType == ShelterType.High ? 2 : 0) + (cover.FaceLeft ? 0 : 1);
        Animation.Play(Key.Move, AnimLayers.Base);
        Animation.SetParameter(Key.Move, Vector2.UnitX);
    }

    public override void OnUpdate(float deltaTime)
    {
        if (isThere)
            return;
        var body = Owner.Transform;
        var way = place - body.Position;
        var length = way.Length();
        if (length > Speed * deltaTime)
        {
            body.SetPose(body.Position + way * (Speed * deltaTime / length), Angles.ToRotation(new Vector3(0, MonsterTransformComp.YawOf(way), 0)));
            return;
        }
        isThere = true;
        body.SetPose(place, Angles.ToRotation(new Vector3(0, heading, 0)));
        Animation.Play(Key.ShelterIdle, slot, AnimLayers.Base);
    }
}
