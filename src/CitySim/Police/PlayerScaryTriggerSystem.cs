using CitySim.Bridge;
using CitySim.Crowd.Fear;

namespace CitySim.Police;

/// <summary>
/// Lets people run away when the player shows or fires a weapon. If a person close by runs from a shot, the police start a chase.
/// </summary>
[UpdateIn<SpawnerGroup>]
public sealed class PlayerScaryTriggerSystem : GameSystem
{
    /// <summary>Radius in metres in which people fear a weapon that isn't fired.</summary>
    const float Shown = 4;

    /// <summary>Seconds after a shot in which people who start to run count as witnesses.</summary>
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

    /// <summary>Returns whether a frightened person is close enough to have seen who fired.</summary>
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
