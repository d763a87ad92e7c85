using CitySim.Bridge;

namespace CitySim.Gameplay;

/// <summary>Detects when the player of the small game enters a trigger, and calls the handler for its type.</summary>
[UpdateIn<FrameStartGroup>(Place.Last)]
public sealed class PlayerEnterTriggerSystem : GameSystem
{
    readonly List<Entity> entered = [];
    HashSet<Entity> inside = [], before = [];
    Query player = null!, triggers = null!;

    public Dictionary<TriggerType, IEntityTrigger> Handlers { get; } = [];

    /// <summary>Whether the next trigger is ignored, for a player who appears inside one.</summary>
    public bool TriggerIsBlocked { get; set; }

    /// <summary>Trigger that waits for the player's consent, or none.</summary>
    public Entity Offered { get; private set; }

    /// <summary>Runs the offered trigger. Returns false if there is none.</summary>
    public bool Accept()
    {
        var trigger = Offered;
        Offered = Entity.None;
        return World.Exists(trigger) && Process(trigger);
    }

    protected override void OnCreate()
    {
        Require<Config<GeneralSettingData>>();
        Require(player = Query().All<PlayerTag, LocalTransform>());
        Require(triggers = Query().All<TriggerComponent, LocalTransform>());
    }

    protected override void OnUpdate()
    {
        var place = World.Read<LocalTransform>(player.First).Position;
        (inside, before) = (before, inside);
        inside.Clear();
        foreach (var rows in triggers)
            foreach (var i in rows)
            {
                var trigger = rows.Read<TriggerComponent>()[i];
                if (!trigger.IsOpen || !Contains(rows.Read<LocalTransform>()[i], trigger.Size, place))
                    continue;
                inside.Add(rows.Entities[i]);
                if (!before.Contains(rows.Entities[i]))
                    entered.Add(rows.Entities[i]);
            }
        if (!inside.Contains(Offered))
            Offered = Entity.None;
        foreach (var trigger in entered)
            if (TriggerIsBlocked)
                TriggerIsBlocked = false;
            else if (World.Read<TriggerComponent>(trigger).InteractType == TriggerInteractType.Manual)
                Offered = trigger;
            else
                Process(trigger);
        entered.Clear();
    }

    /// <summary>Returns whether a player with the feet at the place touches the box.</summary>
    static bool Contains(in LocalTransform middle, Vector3 size, Vector3 feet)
    {
        const float height = 1.8f;
        var way = Vector3.Transform(feet - middle.Position, Quaternion.Conjugate(middle.Rotation));
        return MathF.Abs(way.X) <= size.X / 2 && MathF.Abs(way.Z) <= size.Z / 2 && way.Y <= size.Y / 2 && way.Y + height >= -size.Y / 2;
    }

    bool Process(Entity trigger)
    {
        if (!Handlers.TryGetValue(World.Read<TriggerComponent>(trigger).TriggerType, out var handler))
            return false;
        handler.Process(trigger);
        return true;
    }
}
