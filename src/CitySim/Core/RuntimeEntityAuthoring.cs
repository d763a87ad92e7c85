using CitySim.Bridge;
using CitySim.Crowd;
using CitySim.Damage;
using Engine.Animation;

namespace CitySim.Core;

/// Gives somebody on foot an entity, by which the city's simulation sees him: cars stop for him.
public sealed class RuntimeEntityAuthoring : Component
{
    internal static readonly List<RuntimeEntityAuthoring> Running = [];

    /// Metres by which the head of somebody who stands, sits or crouches is above his hips, at least.
    const float Upright = 0.3f;

    EntityWorld? world;

    public NpcType Type { get; set; } = NpcType.Player;

    /// The one who plays here. The traffic offers him its cars.
    public bool IsLocalPlayer { get; set; }

    /// By which the city sees whether he lies, and where.
    public BodyBones? Body { get; set; }

    /// None while there is no city.
    public Entity Entity { get; private set; }

    /// Where he is in the way of cars.
    internal Rest Stay { get; private set; }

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
        city.Write<LocalTransform>(Entity) = new LocalTransform(place, Transform.Rotation);
    }
}
