namespace Veyra.World.Player;

/// How far the police is with the player.
public enum ArrestStep { Caught, TakenAway, Released, BailPaid }
