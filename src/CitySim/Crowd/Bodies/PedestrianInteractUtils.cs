namespace CitySim.Crowd.Bodies;

/// <summary>Takes people out of the simulation, so that the game can control them, and returns them. Main thread only.</summary>
public static class PedestrianInteractUtils
{
    /// <summary>
    /// Stops a person and gives them a body object, which the entity follows from now on. Returns false if the entity is no pedestrian or
    /// is already taken out.
    /// </summary>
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

    /// <summary>Lets the simulation continue from where the body stands. Returns false if the person has fallen as a ragdoll.</summary>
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
