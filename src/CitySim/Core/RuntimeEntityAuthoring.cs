using CitySim.Bridge;
using CitySim.Crowd;
using CitySim.Damage;
using Engine.Animation;

namespace CitySim.Core;

/// <summary>
/// Adds a person on foot to the city simulation as an entity, so that cars stop for that person. Used for people who are moved by the game,
/// such as players.
/// </summary>
public sealed class RuntimeEntityAuthoring : Component
{
    internal static readonly List<RuntimeEntityAuthoring> Running = [];

    /// <summary>
    /// Least height in metres of the head above the hips while the person stands, sits or crouches. Below it, the person is lying.
    /// </summary>
    const float Upright = 0.3f;

    EntityWorld? world;

    public NpcType Type { get; set; } = NpcType.Player;

    /// <summary>Whether this is the player at this computer, to whom the traffic offers its cars.</summary>
    public bool IsLocalPlayer { get; set; }

    /// <summary>Bones from which the simulation sees whether the person is lying, and where.</summary>
    public BodyBones? Body { get; set; }

    /// <summary>The person's entity, or <c>Entity.None</c> while there is no city.</summary>
    public Entity Entity { get; private set; }

    /// <summary>
    /// Place where the person has stayed, and since when. Movements of a few metres don't count, because the person still blocks the road.
    /// </summary>
    internal Rest Stay { get; private set; }

    internal bool IsInVehicle { get; private set; }

    protected override void OnEnable() => Running.Add(this);

    protected override void OnDisable()
    {
        Running.Remove(this);
        world?.Destroy(Entity);
        world = null;
        Entity = Entity.None;
    }

    internal void CopyTransform(EntityWorld city)
    {
        if (city != world)
        {
            world = city;
            Entity = city.Create();
            city.Add(Entity, new NpcTypeComponent(Type));
            city.Add<LocalTransform>(Entity);
            city.Add<LyingTag>(Entity);
            city.Add<InVehicleTag>(Entity);
            if (IsLocalPlayer)
            {
                city.Add<PlayerTag>(Entity);
                city.Add(Entity, new FactionTypeComponent(FactionType.Player));
                city.Add<PlayerNpcComponent>(Entity);
            }
        }
        var hips = Body?.Hips.Alive();
        var lies = hips != null && Body!.Head.Alive() is { } head && head.Position.Y - hips.Position.Y < Upright;
        city.Switch<LyingTag>(Entity, lies);
        var place = lies ? hips!.Position : Transform.Position;
        Stay = Stay.At(place, Rest.Wide);
        IsInVehicle = CarMarker.IsAnyAt(place, 0);
        city.Switch<InVehicleTag>(Entity, IsInVehicle);
        city.Write<LocalTransform>(Entity) = new LocalTransform(place, Transform.Rotation);
    }
}
