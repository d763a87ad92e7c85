using CitySim.Bridge;
using CitySim.Crowd.Fear;

namespace CitySim.Police;

/// People run from whoever shows a weapon, and farther when he shoots; then the police comes, too.
[UpdateIn<SpawnerGroup>]
public sealed class PlayerScaryTriggerSystem : GameSystem
{
    /// Metres around a weapon that is only shown.
    const float Shown = 4;

    Query player = null!;
    bool isShown;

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
        if (isShown)
            World.System<AreaTriggerSystem>().CreateScaryTrigger(World.Read<LocalTransform>(player.First).Position, Shown, 0.1f);
    }

    void OnWeaponVisibility(bool holding) => isShown = holding;

    void OnFireState(bool isFiring, Vector3 direction)
    {
        if (!isFiring || player.First is not { IsNone: false } shooter)
            return;
        World.System<AreaTriggerSystem>().CreateScaryTrigger(World.Read<LocalTransform>(shooter).Position);
        World.System<ChaserController>().StartChase();
    }
}
