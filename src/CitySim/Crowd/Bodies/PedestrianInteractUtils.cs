namespace CitySim.Crowd.Bodies;

/// Takes people out of the simulation, so that the game can do with them what it likes, and gives them back. Main thread only.
public static class PedestrianInteractUtils
{
    /// He stops where he is and gets a body, which he follows from now on. False when he is nobody of the crowd, or taken already.
    public static bool RemoveFromSimulation(Entity person)
    {
        if (DefaultWorldUtils.DefaultWorld is not { } world || !world.Has<CustomMovementTag>(person)
            || world.IsOn<CustomMovementTag>(person)
            || !world.System<PersonBodySystem>().CanLend)
            return false;
        world.System<PersonBodySystem>().Lend(person);
        world.Switch<CustomMovementTag>(person, true);
        return true;
    }

    /// He goes on from where his body stands. Who has fallen never comes back.
    public static bool RestoreToSimulation(Entity person)
    {
        if (DefaultWorldUtils.DefaultWorld is not { } world || !world.IsOn<CustomMovementTag>(person)
            || world.System<PersonBodySystem>().BodyOf(person) is not { IsRagdoll: false })
            return false;
        world.Switch<CustomMovementTag>(person, false);
        world.Write<DestinationComponent>(person).Nearest = 0;
        world.System<PersonBodySystem>().GiveBack(person);
        return true;
    }

    public static PersonBody? BodyOf(Entity person) => DefaultWorldUtils.DefaultWorld?.System<PersonBodySystem>().BodyOf(person);
}
