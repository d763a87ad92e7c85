using CitySim.Bridge;
using CitySim.Crowd.Fear;

namespace CitySim.Police;

/// People run from whoever shows a weapon, and farther when he shoots. Whoever ran from a shot close by has called the police.
[UpdateIn<SpawnerGroup>]
public sealed class PlayerScaryTriggerSystem : GameSystem
{
    /// Metres around a weapon that is only shown.
    const float Shown = 4;

    /// Seconds after a shot in which those who begin to run do so because of it.
    const double Echo = 0.3;

    Query player = null!;
    bool isShown;
    double heardUntil;

    protected override void OnCreate()
    {
        Require<Config<ScaryTriggerConfig>>();
        Require(player = Query().All<PlayerTag, LocalTransform>());
        MetrovaEvent.Subscribe(CityEvents.WeaponVisibility, OnWeaponVisibility);
        MetrovaEvent.Subscribe(CityEvents.FireState, OnFireState);
    }

    protected override void OnDestroy()
    {
        MetrovaEvent.Unsubscribe(CityEvents.WeaponVisibility, OnWeaponVisibility);
        MetrovaEvent.Unsubscribe(CityEvents.FireState, OnFireState);
    }

    protected override void OnUpdate()
    {
        if (Time.Now < heardUntil && HasWitness())
            World.System<ChaserController>().StartChase();
        if (isShown)
            World.System<AreaTriggerSystem>().CreateScaryTrigger(World.Read<LocalTransform>(player.First).Position, Shown, 0.1f);
    }

    /// Who only heard it far away doesn't know who it was.
    bool HasWitness()
    {
        var place = World.Read<LocalTransform>(player.First).Position;
        foreach (var person in World.System<AreaTriggerSystem>().Frightened)
            if (World.Exists(person)
                && Vector3.Distance(World.Read<LocalTransform>(person).Position, place) < World.Config<ScaryTriggerConfig>().Distance)
                return true;
        return false;
    }

    void OnWeaponVisibility(bool holding) => isShown = holding;

    void OnFireState(bool isFiring, Vector3 direction)
    {
        if (!isFiring || player.First is not { IsNone: false } shooter)
            return;
        World.System<AreaTriggerSystem>().HearShot(World.Read<LocalTransform>(shooter).Position);
        heardUntil = Time.Now + Echo;
    }
}
