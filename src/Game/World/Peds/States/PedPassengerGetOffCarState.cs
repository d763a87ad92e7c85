/*
 * Behaves exactly as PedGetOffStateBase, with no steps of its own.
 */
namespace Veyra.World.Peds;

public sealed class PedPassengerGetOffCarState : PedGetOffStateBase;
