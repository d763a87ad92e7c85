/*
 * Numbers the steps of an arrest from 0 (Caught) to 3 (BailPaid).
 */
namespace Veyra.World.Player;

public enum ArrestStep { Caught, TakenAway, Released, BailPaid }
