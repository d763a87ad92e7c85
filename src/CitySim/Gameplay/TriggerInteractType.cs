namespace CitySim.Gameplay;

/// <summary>Whether a trigger acts as soon as the player enters it, or only after the player's consent.</summary>
public enum TriggerInteractType { Auto, Manual }
