using CitySim.Core;
using CitySim.Damage;

namespace CitySim.Gameplay;

/// What the triggers of a level do: they lead into another scene, or give the player something.
public sealed class LevelTriggers
{
    readonly EntityWorld world;
    readonly PlayerSession session;
    readonly Query cars;

    public LevelTriggers(EntityWorld world, PlayerSession session)
    {
        (this.world, this.session, cars) = (world, session, world.Query().All<PlayerCar, HealthComponent>());
        var handlers = world.System<PlayerEnterTriggerSystem>().Handlers;
        handlers[TriggerType.LoadScene] = LoadScene;
        handlers[TriggerType.Item] = TakeItem;
    }

    /// His car is there again when he comes back.
    void LoadScene(Entity trigger)
    {
        if (!world.TryRead<LoadSceneDataComponent>(trigger, out var scene))
            return;
        session.SaveLastCarData(cars.First);
        MetrovaEvent.SendEvent(CityEvents.LoadScene, scene.SceneName, static _ => { });
    }

    /// What he has already stays where it is.
    void TakeItem(Entity trigger)
    {
        if (world.TryRead<ItemComponent>(trigger, out var item)
            && PlayerSession.TryToAddItem(session.CurrentSessionData.Characters[0], item.WeaponType))
            world.Destroy(trigger);
    }
}
