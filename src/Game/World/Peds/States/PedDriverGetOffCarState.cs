/*
 * Adds nothing to PedGetOffStateBase, which animates the reported steps.
 */
namespace Veyra.World.Peds;

public sealed class PedDriverGetOffCarState : PedGetOffStateBase;
