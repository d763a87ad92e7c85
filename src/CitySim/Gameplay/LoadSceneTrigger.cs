namespace CitySim.Gameplay;

/// <summary>Saves the player's car and loads another scene. Does nothing if the trigger names none.</summary>
public sealed class LoadSceneTrigger(EntityWorld world, PlayerSession session, Action<string> load) : IEntityTrigger
{
    public void Process(Entity trigger)
    {
        if (!world.TryRead<LoadSceneDataComponent>(trigger, out var scene) || string.IsNullOrEmpty(scene.SceneName))
            return;
        session.SaveLastCarData(world.CountOf<PlayerCar>() > 0 ? world.EntityOf<PlayerCar>() : Entity.None);
        load(scene.SceneName);
    }
}
