using CitySim.Bridge;

namespace CitySim.Gameplay;

/// <summary>Detects when the player of the small game enters a trigger, and calls the handler for its type.</summary>
[UpdateIn<FrameStartGroup>(Place.Last)]
public sealed class PlayerEnterTriggerSystem : GameSystem
{
    /// <summary>Half the side of a trigger in metres.</summary>
    const float Half = 1.25f;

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
                var way = Vector3.Abs(rows.Read<LocalTransform>()[i].Position - place);
                if (rows.Read<TriggerComponent>()[i].IsClosed || way.X > Half || way.Z > Half || way.Y > Half * 2)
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
            else if (World.Read<TriggerComponent>(trigger).IsManual)
                Offered = trigger;
            else
                Process(trigger);
        entered.Clear();
    }

    bool Process(Entity trigger)
    {
        if (!Handlers.TryGetValue(World.Read<TriggerComponent>(trigger).TriggerType, out var handler))
            return false;
        handler.Process(trigger);
        return true;
    }
}
