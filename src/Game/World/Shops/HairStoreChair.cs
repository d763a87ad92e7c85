using System.Numerics;

namespace Veyra.World.Shops;

/// The hairdresser's chair. Its target lies on the ground below the hips of who sits in it.
public sealed class HairStoreChair : StorePlace
{
    public override void Use()
    {
        if (PlayerTarget.Alive() is not { } seat || PlayerManager.Controller.Alive() is not { } player)
            return;
        player.SetPosition(seat.Position);
        var ahead = seat.Forward with { Y = 0 };
        if (ahead.LengthSquared() > 0.0001f)
            player.SetRotation(Angles.Looking(Vector3.Normalize(ahead), Vector3.UnitY));
        EventManager.SendEvent(StoreEvents.OpenSalonStore, this);
        player.FsmComp.ChangeState<HairStoreState>();
    }
}
