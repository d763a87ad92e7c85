/*
 * Adds nothing to PedSeatedStateBase, which handles sitting in the vehicle.
 */
namespace Veyra.World.Peds;

public sealed class PedPassengerCarState : PedSeatedStateBase;
