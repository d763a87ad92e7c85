using Veyra.Config;
using Veyra.Protocol;

namespace Veyra.Server.World;

/// <summary>The street door of a home. Clients are told whether it belongs to their player.</summary>
sealed class HomeDoor : SceneEntity
{
    /// <summary>Distance in metres within which the door appears for clients.</summary>
    const float Sight = 100;

    /// <summary>Additional metres before a visible door disappears again.</summary>
    const float Further = 20;

    internal HomeDoor(ulong entity, House house) : base(entity)
    {
        House = house;
        Place = house.enterPosition;
    }

    internal House House { get; }

    internal override bool IsStirring => false;

    internal override bool IsSeenFrom(Vector3 eye, bool isKnown)
    {
        var far = Sight + (isKnown ? Further : 0);
        return Vector3.DistanceSquared(eye, Place) <= far * far;
    }

    internal override void Introduce(FrameDataUpdate frame, Citizen to)
    {
        var isOwned = to.Goods.HomeIn(House.id) != null;
        frame.HouseList.Add(new HouseUpdate
        {
            EntityId = Entity,
            Transform = new TransformSnapShot { Position = World.Scene.Of(Place), Rotate = World.Scene.Of(House.exitObjRotation) },
            HouseInfo = new HouseDataSnapShot { CfgId = House.id, IsPurchased = isOwned, OwnerRole = isOwned ? to.Role.Id : 0 },
        });
    }

    /// <summary>Writes nothing, since a door never changes after <see cref="Introduce"/>.</summary>
    internal override void Write(FrameDataUpdate frame, bool isWhole) { }

    internal override void ForgetNews() { }
}
