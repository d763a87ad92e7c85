namespace Veyra.World.Player;

/// <summary>Steps of the player's arrest.</summary>
public enum ArrestStep { Caught, TakenAway, Released, BailPaid }
