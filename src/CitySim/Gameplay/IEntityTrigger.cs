namespace CitySim.Gameplay;

/// <summary>What happens at a trigger of a certain type when the player enters it.</summary>
public interface IEntityTrigger
{
    void Process(Entity trigger);
}
