using CitySim.Bridge;
using CitySim.Damage;

namespace CitySim.Core;

/// Gives somebody on foot an entity, by which the city's simulation sees him: cars stop for him.
public sealed class RuntimeEntityAuthoring : Component
{
    internal static readonly List<RuntimeEntityAuthoring> Running = [];

    EntityWorld? world;

    public NpcType Type { get; set; } = NpcType.Player;

    /// The one who plays here. The traffic offers him its cars.
    public bool IsLocalPlayer { get; set; }

    /// None while there is no city.
    public Entity Entity { get; private set; }

    internal Rest Rest { get; private set; }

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
            if (IsLocalPlayer)
            {
                city.Add<PlayerTag>(Entity);
                city.Add(Entity, new FactionTypeComponent(FactionType.Player));
                city.Add<PlayerNpcComponent>(Entity);
            }
        }
        Rest = Rest.At(Transform.Position);
        city.Write<LocalTransform>(Entity) = new LocalTransform(Transform.Position, Transform.Rotation);
    }
}
